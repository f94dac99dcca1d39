import { changeList, changeRecord } from '../records/change';
import type { FamilyMember } from '../records/member';
import type { AppSnapshot } from '../records/snapshot';
import { trimmed } from '../records/storedTexts';
import {
  accountOf,
  FIRST_MEMBER_ID,
  findMemberOfAccount,
  isMadeFromList,
  isUnbound,
  memberIdOfUser,
  withoutAccount,
} from './accountBinding';
import { moveRecords } from './moveRecords';

/**
 * Leaves each account one member. Two devices may each give it one: the guest's binds the member that the invite was
 * made for, while another finds him in the server's list. Every device comes to the same result by itself.
 *
 * 1. The member that `findMemberOfAccount` names stays the account's.
 * 2. One that was only made from the list goes up in him, with all that names it, also what arrives later.
 * 3. Any other only loses the account: it may be somebody else, whose medicines must not become this person's.
 */
export function withOneMemberPerAccount(snapshot: AppSnapshot): AppSnapshot {
  const keeperOf = (member: FamilyMember) =>
    isUnbound(member) ? member : findMemberOfAccount(snapshot.members, accountOf(member));
  const doubles = snapshot.members.filter(
    (member) => keeperOf(member) !== member && isMadeFromList(member) && !member.isArchived,
  );
  const members = snapshot.members
    .filter((member) => !doubles.includes(member))
    .map((member) => {
      if (keeperOf(member) !== member) return withoutAccount(member);
      const double = doubles.find((other) => keeperOf(other) === member);
      return double ? joined(member, double) : member;
    });

  const ids = new Set(members.map(({ id }) => id));
  const moves = members
    .filter((member) => !isUnbound(member))
    .map((member) => [memberIdOfUser(accountOf(member)), member.id] as const)
    .filter(([listId]) => !ids.has(listId));
  const single = changeRecord(snapshot, { members: changeList(snapshot.members, members) });
  return moveRecords(single, new Map(moves));
}

/**
 * Lets the members of a device give way to those that the server's family has for the same accounts, before the two
 * are merged. A device that has not seen the family yet knows its user as the first member, who there is somebody else.
 */
export function withMembersOf(local: AppSnapshot, server: AppSnapshot): AppSnapshot {
  const moves = new Map<string, string>();
  for (const member of local.members.filter((own) => !isUnbound(own))) {
    const theirs = findMemberOfAccount(server.members, accountOf(member));
    // Bound here, and the server has yet to hear of it.
    const isJustBound = server.members.some((other) => other.id === member.id && isUnbound(other));
    if (theirs && theirs.id !== member.id && !isJustBound) moves.set(member.id, theirs.id);
  }
  if (moves.size === 0) return local;
  return moveRecords({ ...local, members: local.members.filter(({ id }) => !moves.has(id)) }, moves);
}

/**
 * Gives the user's member his account again. Whoever edits that member without having heard that he joined sends the
 * record without it.
 */
export function withOwnAccountKept(
  received: AppSnapshot,
  ownMemberId: string | undefined,
  userId: string | null | undefined,
): AppSnapshot {
  const accountUserId = trimmed(userId);
  // Every family has a first member: that id does not tell that it is the same person.
  if (!accountUserId || ownMemberId === FIRST_MEMBER_ID) return received;
  const present = findMemberOfAccount(received.members, accountUserId);
  if (present && !isMadeFromList(present)) return received;
  const members = received.members.map((member) =>
    member.id === ownMemberId && isUnbound(member) ? { ...member, accountUserId } : member,
  );
  return changeRecord(received, { members: changeList(received.members, members) });
}

/** Gives the ids of the members that are gone, or stand for another account than before: the server must hear of it. */
export function findChangedBindings(
  before: readonly FamilyMember[],
  after: readonly FamilyMember[],
): string[] {
  const accounts = new Map(after.map((member) => [member.id, accountOf(member)]));
  return before.filter((member) => accounts.get(member.id) !== accountOf(member)).map(({ id }) => id);
}

/** What was entered under the double is not lost, least of all an allergy or the wish for privacy. */
function joined(member: FamilyMember, double: FamilyMember): FamilyMember {
  const allergies = [...new Set([...(member.allergies ?? []), ...(double.allergies ?? [])])];
  const isUsualMode = (member.intakeVisibility ?? 'FAMILY_VIEW') === 'FAMILY_VIEW';
  return {
    ...double,
    ...member,
    contact: member.contact || double.contact,
    isCurrentUser: member.isCurrentUser || double.isCurrentUser,
    ...(allergies.length > 0 && { allergies }),
    ...(isUsualMode && double.intakeVisibility && { intakeVisibility: double.intakeVisibility }),
  };
}
