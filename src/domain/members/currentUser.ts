import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../records/storedTexts';
import { isDependentMember } from './access';
import { findMemberOfAccount, isUnbound, realEmail } from './accountBinding';
import { createMemberFromPerson } from './cloudMember';

/** The signed-in user as the account knows him. There is none while nobody is signed in. */
export interface MemberIdentity {
  userId?: string | null;
  email?: string | null;
  displayName?: string | null;
  avatarBase64?: string | null;
}

/** Finds the user's member by account, else by address, else by a name that only one member has. */
export function findExplicitUserMember(
  members: readonly FamilyMember[] | null | undefined,
  identity: MemberIdentity | null | undefined,
): FamilyMember | undefined {
  if (!members?.length || !identity) return undefined;
  const pool = poolOf(members);
  const userId = trimmed(identity.userId);
  const byAccount = userId ? findMemberOfAccount(members, userId) : undefined;
  if (byAccount) return byAccount;

  // With an account's id, a member bound to it would have been found above: bound ones are other people's.
  // Nor is a child of the same name the user.
  const free = userId ? pool.filter((member) => isUnbound(member) && !isDependentMember(member)) : pool;
  const email = realEmail(identity.email);
  const byEmail = email ? free.find((member) => folded(member.contact) === email) : undefined;
  if (byEmail) return byEmail;

  const name = folded(identity.displayName);
  const namesakes = name ? free.filter((member) => folded(member.name) === name) : [];
  return namesakes.length === 1 ? namesakes[0] : undefined;
}

/**
 * Finds the member that is this device's user, by the best guess where none matches. Who is signed in is never taken for
 * the member of another account.
 */
export function resolveCurrentUserMember(
  members: readonly FamilyMember[] | null | undefined,
  identity: MemberIdentity | null | undefined,
): FamilyMember | undefined {
  if (!members?.length) return undefined;
  const explicit = findExplicitUserMember(members, identity);
  if (explicit) return explicit;

  const pool = poolOf(members);
  const userId = trimmed(identity?.userId);
  const marked = pool.find((member) => member.isCurrentUser && (!userId || isUnbound(member)));
  if (marked) return marked;
  // Where others have their accounts, one who has none is somebody who has yet to join.
  if (userId && !members.every(isUnbound)) return guestOf(userId, identity ?? {});
  return (userId && pool.find((member) => !isDependentMember(member))) || pool[0];
}

/**
 * Stands for a user whose member has not arrived yet, as the server's list will make him. To find nobody would be
 * worse: a device without a viewer is trusted with everything.
 */
function guestOf(userId: string, identity: MemberIdentity): FamilyMember {
  return createMemberFromPerson(
    {
      userId,
      role: 'MEMBER_WITH_DEVICE',
      contact: realEmail(identity.email),
      displayName: trimmed(identity.displayName),
      avatar: trimmed(identity.avatarBase64),
      isOwner: false,
      isSelf: true,
      isJoining: false,
    },
    identity,
  );
}

/** Archived members count only where every member is archived. */
function poolOf(members: readonly FamilyMember[]): readonly FamilyMember[] {
  const active = members.filter((member) => !member.isArchived);
  return active.length > 0 ? active : members;
}
