import { isDependentMember } from '../access';
import type { FamilyMember } from '../records/member';
import { folded, trimmed } from '../storedTexts';
import { isUnbound, matchesUserId, realEmail } from './accountBinding';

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
  const byAccount = userId ? pool.find((member) => matchesUserId(member, userId)) : undefined;
  if (byAccount) return byAccount;

  // With an account's id, a member bound to it would have been found above: bound ones are other people's.
  const free = userId ? pool.filter(isUnbound) : pool;
  const email = realEmail(identity.email);
  const byEmail = email ? free.find((member) => folded(member.contact) === email) : undefined;
  if (byEmail) return byEmail;

  const name = folded(identity.displayName);
  const namesakes = name ? free.filter((member) => folded(member.name) === name) : [];
  return namesakes.length === 1 ? namesakes[0] : undefined;
}

/** Finds the member that is this device's user, by the best guess where none matches. */
export function resolveCurrentUserMember(
  members: readonly FamilyMember[] | null | undefined,
  identity: MemberIdentity | null | undefined,
): FamilyMember | undefined {
  if (!members?.length) return undefined;
  const explicit = findExplicitUserMember(members, identity);
  if (explicit) return explicit;

  const pool = poolOf(members);
  const unbound = trimmed(identity?.userId) ? pool.filter(isUnbound) : [];
  return (
    unbound.find((member) => member.isCurrentUser) ??
    unbound.find((member) => !isDependentMember(member)) ??
    pool.find((member) => member.isCurrentUser) ??
    pool[0]
  );
}

/** Archived members count only where every member is archived. */
function poolOf(members: readonly FamilyMember[]): readonly FamilyMember[] {
  const active = members.filter((member) => !member.isArchived);
  return active.length > 0 ? active : members;
}
