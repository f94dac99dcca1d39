import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { tCore } from '@/core/texts';
import { changeEach, changeList, changeRecord } from '../records/change';
import type { FamilyMember } from '../records/member';
import type { AppSnapshot } from '../records/snapshot';
import { trimmed } from '../records/storedTexts';
import { isDependentMember, isSaidToHaveNoDevice } from './access';
import {
  accountOf,
  contactOr,
  isUnbound,
  matchesUserId,
  realEmail,
  withAvatar,
  withoutAccount,
} from './accountBinding';
import {
  bindOwner,
  type CloudMember,
  type CloudPerson,
  createMemberFromPerson,
  findMemberOfPerson,
  findOwnerCandidate,
  updateMemberFromPerson,
} from './cloudMember';
import { findExplicitUserMember, type MemberIdentity, resolveCurrentUserMember } from './currentUser';
import { withIntakesOfCourses } from './moveRecords';
import type { NamedAccount } from './names';
import { findChangedBindings, withOneMemberPerAccount } from './oneMemberPerAccount';

export { isSyntheticAccountEmail } from '../records/accountEmail';
export { findExplicitUserMember, type MemberIdentity, resolveCurrentUserMember } from './currentUser';
export { deriveMemberDisplayName, deriveMemberInitials, formatMemberDisplayName } from './names';

/** The server's family group and the people in it. */
export interface CloudFamily {
  group: { name?: string | null; ownerUserId?: string | null };
  members?: readonly CloudMember[] | null;
}

/** What an invite said, right after it was accepted. */
export interface FamilyJoinContext {
  /** The member that the invite was made for. */
  targetMemberId?: string | null;
  joiningUserId?: string | null;
  acceptedRole?: string | null;
}

export interface FamilyReconcileResult {
  /** The snapshot that was given, when nothing changed. */
  snapshot: AppSnapshot;
  changed: boolean;
  /** Members to send to the server. Which one is the current user is this device's own matter. */
  changedMemberIds: string[];
  resolvedCurrentMember: FamilyMember | undefined;
}

/**
 * Marks the signed-in user's member as the current one and binds it to the account. Says nothing of when it
 * changed: the account's data is no edit that other devices must hear of.
 *
 * Every family that is loaded or received passes here, so this is also where each account is left one member, and each
 * intake is given to who takes its course.
 */
export function rebindSnapshotToCurrentUser(
  family: AppSnapshot,
  identity: MemberIdentity | null | undefined,
): AppSnapshot {
  if (!identity?.userId && !identity?.email && !identity?.displayName) return family;
  const snapshot = withIntakesOfCourses(withOneMemberPerAccount(family));
  const userId = trimmed(identity.userId);
  const target = findExplicitUserMember(snapshot.members, identity) ?? findOnlyPerson(snapshot.members);
  if (!target) return userId ? withoutMarksOfOthers(snapshot) : snapshot;

  const avatar = trimmed(identity.avatarBase64);
  const bound = changeRecord(target, {
    isCurrentUser: true,
    accountUserId: userId && isUnbound(target) ? userId : target.accountUserId,
    contact: contactOr(target, realEmail(identity.email)),
    avatarBase64: avatar || target.avatarBase64,
  });
  const members = snapshot.members.map((member) => {
    if (member !== target) return changeRecord(member, { isCurrentUser: false });
    return avatar && bound !== target ? withAvatar(bound, avatar) : bound;
  });
  return members.some((member, index) => member !== snapshot.members[index])
    ? { ...snapshot, members }
    : snapshot;
}

/**
 * Brings the server's list of people into the family's members. Nobody is archived or removed.
 *
 * 1. The family's owner is bound first, so that nobody else takes the first member's place.
 * 2. Each person then updates the member that he is, or becomes a new one.
 * 3. Members whom the server does not list stay as they are. Only one who has left the group, and whom the family
 *    cares for as one without a device, loses his account: with it he would be nobody's dependent.
 * 4. Each account is left one member, and one member is marked as this device's user.
 * 5. The space takes the group's name, unless the family has chosen one.
 */
export function reconcileFamilySnapshotWithCloudMembers(
  snapshot: AppSnapshot,
  overview: CloudFamily,
  identity?: MemberIdentity | null,
  joined?: FamilyJoinContext | null,
): FamilyReconcileResult {
  const now = Date.now();
  const members = [...snapshot.members];
  const changedIds = new Set<string>();
  const put = (member: FamilyMember) => {
    const index = members.findIndex(({ id }) => id === member.id);
    members[index < 0 ? members.length : index] = { ...member, updatedAtEpochMs: now };
    changedIds.add(member.id);
  };

  const accounts = accountsOf(overview, identity, joined);
  const ownerUserId = trimmed(overview.group?.ownerUserId);
  if (ownerUserId && !members.some((member) => matchesUserId(member, ownerUserId))) {
    const candidate = findOwnerCandidate(members);
    const owner = accounts.find(({ userId }) => trimmed(userId) === ownerUserId);
    if (candidate) put(bindOwner(candidate, ownerUserId, owner));
  }

  const invitedUserId = trimmed(joined?.joiningUserId) || trimmed(identity?.userId);
  for (const account of accounts) {
    const person = toPerson(account, ownerUserId, identity, joined);
    if (!person.userId) continue;
    const invitedMemberId = person.userId === invitedUserId ? joined?.targetMemberId : undefined;
    const member = findMemberOfPerson(members, person, invitedMemberId);
    const updated = member
      ? updateMemberFromPerson(member, person)
      : createMemberFromPerson(person, person.isSelf ? namedByIdentity(account, identity) : account);
    if (updated !== member) put(updated);
  }

  const listed = new Set(accounts.map(({ userId }) => trimmed(userId)));
  const hasLeft = (member: FamilyMember) =>
    listed.size > 0 && !isUnbound(member) && !listed.has(accountOf(member));
  for (const member of members.filter(hasLeft).filter(isSaidToHaveNoDevice)) put(withoutAccount(member));

  const single = withOneMemberPerAccount(
    changeRecord(snapshot, { members: changeList(snapshot.members, members) }),
  );
  for (const id of findChangedBindings(members, single.members)) changedIds.add(id);
  const current = resolveCurrentUserMember(single.members, identity);
  const reconciled = changeRecord(single, {
    members: changeEach(single.members, (member) =>
      changeRecord(member, { isCurrentUser: member === current }),
    ),
    spaceName: spaceNameAfter(snapshot.spaceName, trimmed(overview.group?.name)),
  });
  return {
    snapshot: reconciled,
    changed: reconciled !== snapshot,
    changedMemberIds: [...changedIds],
    resolvedCurrentMember: reconciled.members.find((member) => member.isCurrentUser),
  };
}

/** A record arrives with the mark of the device that sent it. */
function withoutMarksOfOthers(snapshot: AppSnapshot): AppSnapshot {
  const members = changeEach(snapshot.members, (member) =>
    isUnbound(member) ? member : changeRecord(member, { isCurrentUser: false }),
  );
  return changeRecord(snapshot, { members });
}

/** A family of one person needs no match: it can only be the user. */
function findOnlyPerson(members: readonly FamilyMember[]): FamilyMember | undefined {
  const [only] = members;
  return members.length === 1 && only && isUnbound(only) && !isDependentMember(only) ? only : undefined;
}

/** The server's list, and the user who has just joined, whom it may not hold yet. */
function accountsOf(
  { members }: CloudFamily,
  identity: MemberIdentity | null | undefined,
  joined: FamilyJoinContext | null | undefined,
): readonly CloudMember[] {
  const accounts = members ?? [];
  const joiningUserId = trimmed(joined?.joiningUserId);
  if (!joiningUserId || accounts.some(({ userId }) => trimmed(userId) === joiningUserId)) return accounts;
  return [...accounts, { ...identity, userId: joiningUserId, role: joined?.acceptedRole }];
}

function toPerson(
  account: CloudMember,
  ownerUserId: string,
  identity: MemberIdentity | null | undefined,
  joined: FamilyJoinContext | null | undefined,
): CloudPerson {
  const userId = trimmed(account.userId);
  const isSelf = userId !== '' && userId === trimmed(identity?.userId);
  const isJoining = userId === trimmed(joined?.joiningUserId);
  const isOwner = userId === ownerUserId;
  const grantedRole = trimmed((isJoining && joined?.acceptedRole) || account.role).toUpperCase();
  const plainRole = grantedRole === 'HELPER' ? 'HELPER' : 'MEMBER_WITH_DEVICE';
  return {
    userId,
    role: isOwner ? 'ORGANIZER' : plainRole,
    contact: realEmail(account.email),
    displayName: trimmed(account.displayName),
    avatar: (isSelf && trimmed(identity?.avatarBase64)) || trimmed(account.avatarBase64),
    isOwner,
    isSelf,
    isJoining,
  };
}

/** The user's own account knows his name before the server's list does. */
function namedByIdentity(account: CloudMember, identity: MemberIdentity | null | undefined): NamedAccount {
  return {
    displayName: trimmed(identity?.displayName) || account.displayName,
    email: trimmed(identity?.email) || account.email,
  };
}

/** A name that the family chose stays; the one that every new space bears gives way to the group's. */
function spaceNameAfter(spaceName: string, groupName: string): string {
  const isDefault = SUPPORTED_LOCALE_CODES.some((lng) => tCore('defaults.mySpace', { lng }) === spaceName);
  return groupName && (isDefault || !trimmed(spaceName)) ? groupName : spaceName;
}
