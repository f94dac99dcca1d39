import { tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import { accessTokenOf, accountKeyFor } from '@/store/storeHelpers';
import type { StoreGet } from '@/store/storeState';
import { sendUnsentChanges } from '@/store/sync/sendUnsentChanges';
import type { GroupServices } from '../group/groupServices';

type Services = Pick<GroupServices, 'getState' | 'server'> & {
  /** Asks the server how the family group stands now. */
  reload: () => Promise<void>;
};

/** Gives what went wrong, or null. */
type Outcome = Promise<string | null>;

export async function renameFamily(name: string, { getState, reload }: Services): Outcome {
  const { ok, error } = await getState().renameSpace(name.trim());
  if (!ok) return error || tCore('settings.errors.renameFailed', { ns: 'family' });
  await reload();
  return null;
}

export interface Removal {
  member: FamilyMember;
  /** Null for who is in no group on the server. */
  cloudUserId: string | null;
}

/** Takes a member out of the server's group, if he is in it, and puts his profile into the archive. */
export async function removeMember(
  { member, cloudUserId }: Removal,
  { getState, server, reload }: Services,
): Outcome {
  const accessToken = accessTokenOf(getState());
  if (cloudUserId && accessToken) {
    const isSameUser = watchUser(getState);
    const answer = await server.removeFamilyMember(accessToken, cloudUserId);
    if (!isSameUser()) return null;
    if (!answer.ok) return answer.message || tCore('settings.errors.removeMemberFailed', { ns: 'family' });
    await reload();
  }
  if (await getState().archiveMember(member.id)) {
    getState().showToast(tCore('settings.toasts.memberRemoved', { ns: 'family', name: member.name }));
  }
  return null;
}

export async function revokeInvite(token: string, { getState, server, reload }: Services): Outcome {
  const accessToken = accessTokenOf(getState());
  if (!accessToken) return null;
  const isSameUser = watchUser(getState);
  const answer = await server.revokeFamilyInvite(accessToken, token);
  if (!isSameUser()) return null;
  if (!answer.ok) return answer.message || tCore('invites.revokeFailed', { ns: 'family' });
  await reload();
  getState().showToast(tCore('invites.revokedToast', { ns: 'family', token }));
  return null;
}

/** Leaving drops what the server does not know yet, the user's own courses too: it is sent first, or he stays. */
export async function leaveFamily({ getState, reload }: Services): Outcome {
  if (!accessTokenOf(getState())) {
    getState().showToast(tCore('settings.toasts.leaveCloudOnly', { ns: 'family' }));
    return null;
  }
  if (!(await sendUnsentChanges(getState))) {
    const { outbox, syncError } = getState();
    return syncError || tCore('tab.syncPendingTitle', { ns: 'family', count: outbox.length });
  }
  const { ok, error } = await getState().leaveFamilyGroup();
  if (!ok) return error || tCore('settings.errors.transferBeforeLeaving', { ns: 'family' });
  await reload();
  getState().showToast(tCore('settings.toasts.leftFamily', { ns: 'family' }));
  return null;
}

/** The scope would not tell: it changes with the first guest who joins, and with the last who is removed. */
function watchUser(getState: StoreGet): () => boolean {
  const account = accountKeyFor(getState());
  return () => accountKeyFor(getState()) === account;
}
