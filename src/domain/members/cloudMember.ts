import { tCore } from '@/core/texts';
import { changeRecord } from '../records/change';
import type { MemberRole } from '../records/enumerations';
import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../records/storedTexts';
import { isDependentMember, NO_DEVICE_ROLES } from './access';
import {
  contactOr,
  FIRST_MEMBER_ID,
  findMemberOfAccount,
  isMadeFromList,
  isUnbound,
  memberIdOfUser,
  realEmail,
  withAvatar,
} from './accountBinding';
import { deriveMemberDisplayName, deriveMemberInitials, type NamedAccount } from './names';

/** A person of the server's family list. */
export interface CloudMember {
  userId: string;
  email?: string | null;
  displayName?: string | null;
  avatarBase64?: string | null;
  /** "HELPER"; anything else is a plain member. */
  role?: string | null;
}

/** What the family knows of that person, brought into the form of member records. */
export interface CloudPerson {
  userId: string;
  role: MemberRole;
  contact: string;
  displayName: string;
  avatar: string;
  isOwner: boolean;
  /** The signed-in user, whose own picture always wins. */
  isSelf: boolean;
  /** Accepted an invite just now. */
  isJoining: boolean;
}

/** Finds who stands for the family's owner before any member is bound to him. */
export function findOwnerCandidate(members: readonly FamilyMember[]): FamilyMember | undefined {
  const unbound = members.filter(isUnbound);
  return (
    unbound.find((member) => member.id === FIRST_MEMBER_ID) ??
    unbound.find((member) => member.role === 'ORGANIZER') ??
    (members.length === 1 ? unbound.find((member) => !isDependentMember(member)) : undefined)
  );
}

export function bindOwner(
  candidate: FamilyMember,
  ownerUserId: string,
  owner: CloudMember | undefined,
): FamilyMember {
  const avatar = trimmed(owner?.avatarBase64);
  const bound: FamilyMember = {
    ...candidate,
    accountUserId: ownerUserId,
    role: 'ORGANIZER',
    hasOwnDevice: true,
    contact: contactOr(candidate, realEmail(owner?.email)),
  };
  return avatar && !bound.avatarBase64 ? withAvatar(bound, avatar) : bound;
}

/**
 * Finds the member that a person of the server's list is: by account, by the invite that was made for the
 * member, by address, or by a name that only one member has. The last two never touch the first member and
 * organizers, who may be somebody else of the same name.
 *
 * The invite comes first where the account's member is only a former profile in the archive, or was made from the list
 * by a device that saw him there before he had bound his own.
 */
export function findMemberOfPerson(
  members: readonly FamilyMember[],
  person: CloudPerson,
  invitedMemberId: string | null | undefined,
): FamilyMember | undefined {
  const byAccount = findMemberOfAccount(members, person.userId);
  const free = members.filter((member) => isUnbound(member) && !isDependentMember(member));
  const invited = invitedMemberId ? free.find((member) => member.id === invitedMemberId) : undefined;
  if (byAccount) return invited && (byAccount.isArchived || isMadeFromList(byAccount)) ? invited : byAccount;
  if (invited || person.isOwner) return invited;

  const others = free.filter((member) => member.id !== FIRST_MEMBER_ID && member.role !== 'ORGANIZER');
  const byContact = person.contact
    ? others.find((member) => folded(member.contact) === person.contact)
    : undefined;
  if (byContact) return byContact;

  const name = person.displayName.toLowerCase();
  const namesakes = name ? others.filter((member) => !member.isArchived && folded(member.name) === name) : [];
  return namesakes.length === 1 ? namesakes[0] : undefined;
}

/** Brings the person's account into his member, and gives back the same record when it says nothing new. */
export function updateMemberFromPerson(member: FamilyMember, person: CloudPerson): FamilyMember {
  const updated = changeRecord(member, {
    accountUserId: person.userId,
    hasOwnDevice: true,
    // In the archive he would be in the group without his reminders. Only his own device knows that he still is in it:
    // another one's list may be from before he was removed.
    isArchived: person.isJoining || person.isSelf ? false : member.isArchived,
    role: roleAfter(member.role, person),
    contact: contactOr(member, person.contact),
    intakeVisibility: member.intakeVisibility ?? 'FAMILY_VIEW',
  });
  const takesAvatar = person.isSelf ? member.avatarBase64 !== person.avatar : !member.avatarBase64;
  return person.avatar && takesAvatar ? withAvatar(updated, person.avatar) : updated;
}

export function createMemberFromPerson(person: CloudPerson, account: NamedAccount): FamilyMember {
  const fallback = tCore(person.isOwner ? 'defaults.organizer' : 'defaults.member');
  const name = deriveMemberDisplayName(account, fallback);
  return {
    id: memberIdOfUser(person.userId),
    accountUserId: person.userId,
    name,
    role: person.role,
    hasOwnDevice: true,
    contact: person.contact,
    initials: deriveMemberInitials(name),
    isCurrentUser: person.isSelf,
    isArchived: false,
    avatarBase64: person.avatar || null,
    intakeVisibility: 'FAMILY_VIEW',
  };
}

/** The server decides who organizes and who becomes a helper, but never takes a helper's role away. */
function roleAfter(role: MemberRole, person: CloudPerson): MemberRole {
  const isReplaced = person.isOwner || role === 'ORGANIZER' || NO_DEVICE_ROLES.includes(role);
  return isReplaced || person.role === 'HELPER' ? person.role : role;
}
