import type { MemberRole } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';

const CAREGIVER_ROLES: readonly MemberRole[] = ['ORGANIZER', 'HELPER', 'MEMBER_WITH_DEVICE'];

/** Gives who can be chosen to care for a dependent. */
export function listCaregiverCandidates(members: readonly FamilyMember[]): FamilyMember[] {
  return members.filter(({ role, isArchived }) => !isArchived && CAREGIVER_ROLES.includes(role));
}

/**
 * Gives the dependent's caregivers after a press on the candidate.
 *
 * 1. A list that was chosen loses or gains him.
 * 2. Without one every helper cares, and the organizer: these become the list, without the helper who was pressed, or
 *    with the member.
 */
export function toggleCaregiver(
  { caregiverMemberIds }: FamilyMember,
  candidate: FamilyMember,
  candidates: readonly FamilyMember[],
): string[] {
  const chosen = caregiverMemberIds?.length
    ? caregiverMemberIds
    : candidates.filter(({ role }) => role !== 'MEMBER_WITH_DEVICE').map(({ id }) => id);
  return chosen.includes(candidate.id)
    ? chosen.filter((id) => id !== candidate.id)
    : [...chosen, candidate.id];
}
