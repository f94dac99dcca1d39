import { buildSettings } from '@/core/appConfig';
import { tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import { inBackground, settled } from '@/store/inBackground';
import { accessTokenForInvite, type Invite } from '../group/familyInvite';
import type { GroupServices } from '../group/groupServices';

/** Makes an invitation for a member's own device and lets the user send it. Null when there is none, with the reason said. */
export async function inviteDevice(
  { id, name, role }: FamilyMember,
  { getState, server, shareText }: GroupServices,
): Promise<Invite | null> {
  const { showToast } = getState();
  const accessToken = await accessTokenForInvite(getState);
  if (!accessToken) {
    showToast(tCore('memberDetail.toasts.signInForInvite', { ns: 'family' }));
    return null;
  }
  const inviteRole = role === 'HELPER' ? 'HELPER' : 'MEMBER';
  const answer = await server.createFamilyInvite(accessToken, inviteRole, id);
  if (!answer.ok) {
    showToast(answer.message || tCore('invites.createFailed', { ns: 'family' }));
    return null;
  }
  const { token } = answer.data;
  const url = answer.data.inviteUrl || `${buildSettings.inviteOrigin}/join/${token}`;
  // Nobody waits for the share sheet, which stays open as long as the user likes.
  inBackground(async () => {
    const message = tCore('memberDetail.inviteShareMessage', { ns: 'family', name, url, token });
    await settled(() => shareText(message));
    showToast(tCore('memberDetail.toasts.inviteReady', { ns: 'family', token }));
  });
  return { token, inviteUrl: url };
}
