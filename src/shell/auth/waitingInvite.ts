import type { StoreState } from '@/store/storeState';

/*
 * The invitation that waits in the store opens its screen by itself: at the start, and after signing in. Once the user
 * has turned away from it, it does so no more, or the screens below would send him straight back to it. It stays
 * stored, so that the next start asks again.
 */

type WaitingInvite = Pick<StoreState, 'pendingInviteToken'>;

let putAsideToken: string | null = null;

export function inviteToOpen({ pendingInviteToken }: WaitingInvite): string | null {
  return pendingInviteToken === putAsideToken ? null : pendingInviteToken;
}

/** To be called when a signed-in user leaves the invitation without an answer. */
export function putInviteAside({ pendingInviteToken }: WaitingInvite): void {
  putAsideToken = pendingInviteToken;
}

/** Takes an invitation that the user wants to see. */
export function bringInvite(
  { setPendingInviteToken }: Pick<StoreState, 'setPendingInviteToken'>,
  token: string,
): void {
  putAsideToken = null;
  setPendingInviteToken(token);
}
