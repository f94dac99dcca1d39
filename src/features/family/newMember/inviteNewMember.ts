import { tCore } from '@/core/texts';
import { type KalvioApiClient, kalvioApi } from '@/data/server/kalvioApi';
import type { MemberRole } from '@/domain/records/enumerations';
import { share } from '@/platform/share';
import { settled } from '@/store/inBackground';
import type { StoreGet } from '@/store/storeState';
import { accessTokenForInvite } from '../group/familyInvite';

interface Services {
  getState: StoreGet;
  server?: Pick<KalvioApiClient, 'createFamilyInvite'>;
  shareText?: (text: string) => Promise<void>;
}

/**
 * Makes an invitation for the device of a member who has just been added, and lets the user send it. Without a
 * connection there is none: the member's own page offers it again.
 */
export async function inviteNewMember(
  memberId: string,
  role: MemberRole,
  { getState, server = kalvioApi, shareText = share.text }: Services,
): Promise<void> {
  const accessToken = await accessTokenForInvite(getState);
  if (!accessToken) return;

  const inviteRole = role === 'HELPER' ? 'HELPER' : 'MEMBER';
  const invite = await server.createFamilyInvite(accessToken, inviteRole, memberId);
  if (!invite.ok) return;
  const { inviteUrl: url, token } = invite.data;
  await settled(() => shareText(tCore('invites.shareMessageGenericShort', { ns: 'family', url, token })));
}
