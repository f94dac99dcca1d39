import { isSyntheticAccountEmail } from '../records/accountEmail';
import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../storedTexts';

/** The address in the form in which contacts are stored, or "" for a placeholder. */
export function realEmail(email: string | null | undefined): string {
  return isSyntheticAccountEmail(email) ? '' : folded(email);
}

/** An unbound member stands for no account yet. */
export function isUnbound(member: FamilyMember): boolean {
  return !trimmed(member.accountUserId);
}

/** Members made from the server's list carry the account's id in their own. */
export function memberIdOfUser(userId: string): string {
  return `member_user_${userId}`;
}

export function matchesUserId(member: FamilyMember, userId: string): boolean {
  return (
    trimmed(member.accountUserId) === userId || member.id === memberIdOfUser(userId) || member.id === userId
  );
}

/** The member's contact, or the address where he has none. */
export function contactOr(member: FamilyMember, email: string): string {
  return trimmed(member.contact) || !email ? member.contact : email;
}

/** A stored picture key names the old picture, so it goes with it. */
export function withAvatar({ avatarLocalKey: _, ...member }: FamilyMember, avatar: string): FamilyMember {
  return { ...member, avatarBase64: avatar };
}
