import type { FamilyOverview } from '@/data/server/types';
import { findMemberOfAccount, isUnbound } from '@/domain/members/accountBinding';
import { isSyntheticAccountEmail } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { folded, trimmed } from '@/domain/records/storedTexts';

/** A person of the server's family group. */
export type CloudMember = FamilyOverview['members'][number];

/**
 * Finds who a member is on the server: by his account, else by his address. Never somebody who is another of the
 * family's members: removing this profile would take that person out of the group.
 */
export function findCloudMember(
  member: FamilyMember,
  overview: FamilyOverview | null,
  members: readonly FamilyMember[] = [member],
): CloudMember | undefined {
  const contact = isUnbound(member) ? folded(member.contact) : '';
  return overview?.members.find(({ userId, email }) => {
    const known = findMemberOfAccount(members, userId);
    return known ? known.id === member.id : contact !== '' && contact === folded(email);
  });
}

/** The address, unless it is only a stand-in for people who signed in without one. */
export function shownEmail({ email }: CloudMember): string {
  return isSyntheticAccountEmail(email) ? '' : trimmed(email);
}
