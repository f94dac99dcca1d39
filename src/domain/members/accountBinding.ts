import { isSyntheticAccountEmail } from '../records/accountEmail';
import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../records/storedTexts';

/** The address in the form in which contacts are stored, or "" for a placeholder. */
export function realEmail(email: string | null | undefined): string {
  return isSyntheticAccountEmail(email) ? '' : folded(email);
}

/** The first member of every new family. */
export const FIRST_MEMBER_ID = 'member_self';

/** The id of the account that the member stands for, or "". */
export function accountOf(member: FamilyMember): string {
  return trimmed(member.accountUserId);
}

/** An unbound member stands for no account yet. */
export function isUnbound(member: FamilyMember): boolean {
  return !accountOf(member);
}

export function withoutAccount({ accountUserId: _, ...member }: FamilyMember): FamilyMember {
  return member;
}

/** Members made from the server's list carry the account's id in their own. */
export function memberIdOfUser(userId: string): string {
  return `member_user_${userId}`;
}

export function isMadeFromList(member: FamilyMember): boolean {
  return member.id === memberIdOfUser(accountOf(member));
}

export function matchesUserId(member: FamilyMember, userId: string): boolean {
  if (!isUnbound(member)) return accountOf(member) === userId;
  return member.id === memberIdOfUser(userId) || member.id === userId;
}

/**
 * Finds the account's member, also in the archive. Of several it is the same one on every device, whatever their order:
 * an active one first, then a bound one, then one whom the family has entered itself.
 */
export function findMemberOfAccount(
  members: readonly FamilyMember[],
  userId: string,
): FamilyMember | undefined {
  const rankOf = (member: FamilyMember) =>
    [member.isArchived, isUnbound(member), isMadeFromList(member)].map((is) => (is ? 1 : 0)).join('') +
    member.id;
  return members
    .filter((member) => matchesUserId(member, userId))
    .sort((a, b) => (rankOf(a) < rankOf(b) ? -1 : 1))[0];
}

/** The member's contact, or the address where he has none. */
export function contactOr(member: FamilyMember, email: string): string {
  return trimmed(member.contact) || !email ? member.contact : email;
}

/** A stored picture key names the old picture, so it goes with it. */
export function withAvatar({ avatarLocalKey: _, ...member }: FamilyMember, avatar: string): FamilyMember {
  return { ...member, avatarBase64: avatar };
}
