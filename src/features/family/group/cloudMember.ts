import type { FamilyOverview } from '@/data/server/types';
import { isSyntheticAccountEmail } from '@/domain/memberIdentity';
import { matchesUserId } from '@/domain/members/accountBinding';
import type { FamilyMember } from '@/domain/records/member';
import { folded, trimmed } from '@/domain/storedTexts';

/** A person of the server's family group. */
export type CloudMember = FamilyOverview['members'][number];

/** Finds who a member is on the server: by his account, else by his address. */
export function findCloudMember(
  member: FamilyMember,
  overview: FamilyOverview | null,
): CloudMember | undefined {
  const contact = folded(member.contact);
  return overview?.members.find(
    ({ userId, email }) => matchesUserId(member, userId) || (contact !== '' && contact === folded(email)),
  );
}

/** The address, unless it is only a stand-in for people who signed in without one. */
export function shownEmail({ email }: CloudMember): string {
  return isSyntheticAccountEmail(email) ? '' : trimmed(email);
}
