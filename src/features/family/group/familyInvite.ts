import { tCore } from '@/core/texts';
import { resolveFamilySettings } from '@/domain/records/settings';
import { inBackground, settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import type { StoreGet } from '@/store/storeState';
import { sendUnsentChanges } from '@/store/sync/sendUnsentChanges';
import type { GroupServices } from './groupServices';

export interface Invite {
  token: string;
  inviteUrl: string;
}

/**
 * Gives the access token for an invitation, or null when nobody is signed in. The server must hold the family before
 * it can invite anybody to it, so what it does not know yet is sent first.
 */
export async function accessTokenForInvite(getState: StoreGet): Promise<string | null> {
  if (accessTokenOf(getState())) {
    const { serverVersion, outbox } = getState();
    if (outbox.length > 0) await sendUnsentChanges(getState);
    else if (serverVersion === 0) await settled(() => getState().syncNow());
  }
  return accessTokenOf(getState());
}

interface InviteSteps {
  /** Brings the new code into the list of invitations. */
  reload: () => Promise<void>;
  messageOf: (invite: Invite) => string;
}

/** Makes an invitation to the family and lets the user send it. Gives what went wrong, or null. */
export async function inviteToFamily(
  { getState, server, shareText }: GroupServices,
  { reload, messageOf }: InviteSteps,
): Promise<string | null> {
  const accessToken = await accessTokenForInvite(getState);
  if (!accessToken) {
    getState().showToast(tCore('invites.signInRequired', { ns: 'family' }));
    return null;
  }
  const { defaultInviteRole } = resolveFamilySettings(getState().snapshot.familySettings);
  const answer = await server.createFamilyInvite(accessToken, defaultInviteRole);
  if (!answer.ok) return answer.message || tCore('invites.createFailed', { ns: 'family' });

  await reload();
  // Nobody waits for the share sheet, which stays open as long as the user likes.
  inBackground(async () => {
    await settled(() => shareText(messageOf(answer.data)));
    getState().showToast(tCore('invites.createdToast', { ns: 'family', token: answer.data.token }));
  });
  return null;
}
