import { readText, safeParseJsonObj } from '@/data/wire/readJson';
import { findMemberOfAccount } from '@/domain/members/accountBinding';
import type { MemberIdentity } from '@/domain/members/memberIdentity';
import { identityOf } from '../storeHelpers';
import type { StoreData } from '../storeState';

/** The signed-in user with his picture, by which his member of the family is found and filled in. */
export function accountIdentityOf(state: Pick<StoreData, 'me' | 'session'>): MemberIdentity {
  const avatarBase64 = state.me?.user.avatarBase64 || state.session?.avatarBase64 || null;
  return { ...identityOf(state), avatarBase64 };
}

/** The member that this device knows its user to be: the one whom his invite was made for, while that is unsent. */
export function ownMemberIdOf({ outbox, snapshot, session }: StoreData): string | undefined {
  const invited = outbox
    .filter(({ entityType }) => entityType === 'family_member')
    .map(({ payloadJson }) => readText(safeParseJsonObj(payloadJson).targetMemberId, ''))
    .find(Boolean);
  return invited ?? (session ? findMemberOfAccount(snapshot.members, session.userId)?.id : undefined);
}
