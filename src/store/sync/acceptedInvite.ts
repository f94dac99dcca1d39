import type { ApiResult } from '@/data/server/types';
import type { OutboxMutation } from '@/domain/records/outbox';
import { createOutboxMutation } from '../saving/persistenceQueue';
import type { StoreContext } from '../storeContext';
import { acceptedInvitePrefKey, accountKeyFor, mutationOf } from '../storeHelpers';
import { failureOf, type SyncPass } from './syncPass';

/*
 * The invitation that the user has accepted, until its answer is here. Should that be lost, he is in the family while
 * his device does not know as whom: he would stand there twice, and nobody be reminded of what was entered for him.
 */

type Store = Pick<StoreContext, 'get' | 'secureStorage'>;

const keyOf = ({ get }: Store) => acceptedInvitePrefKey(accountKeyFor(get()));

export const readAcceptedInvite = (store: Store) => store.secureStorage.readPreference(keyOf(store));

export const rememberAcceptedInvite = (store: Store, token: string) =>
  store.secureStorage.savePreference(keyOf(store), token);

export async function forgetAcceptedInvite(store: Store): Promise<void> {
  if (await readAcceptedInvite(store)) await rememberAcceptedInvite(store, '');
}

/** Asks which member the user is in the family that he finds himself in. Gives the change that binds him to that one. */
export async function askWhomInvited({ store, accessToken, inSession }: SyncPass): Promise<OutboxMutation[]> {
  const { server } = store;
  const token = await inSession(readAcceptedInvite(store));
  if (!token) return [];
  // He may have come here otherwise. Then this invitation would take him away again.
  const preview = answerOf(await inSession(server.previewFamilyInvite(token, accessToken())));
  const joined = preview?.alreadyMember
    ? answerOf(await inSession(server.acceptFamilyInvite(accessToken(), token)))
    : null;
  const memberId = joined?.acceptedInvite?.targetMemberId;
  if (!memberId) return [];
  const binding = { memberId, joinedViaInvite: token, targetMemberId: memberId };
  return [createOutboxMutation(mutationOf('family_member', memberId, 'UPSERT', binding))];
}

/** Gives null for a refusal. Without an answer the pass fails, and the next one asks again. */
function answerOf<Data>(answer: ApiResult<Data>): Data | null {
  if (answer.ok) return answer.data;
  const isRefusal = answer.kind === 'server' && answer.status < 500 && ![401, 429].includes(answer.status);
  if (!isRefusal) throw failureOf(answer);
  return null;
}
