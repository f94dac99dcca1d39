import { canViewerMarkSlot } from '@/domain/members/access';
import type { FamilyMember } from '@/domain/records/member';

/**
 * Tells whether this device reminds its user of what is planned for the member: for himself, for those he cares
 * for, and for anyone where he is the one responsible.
 */
export function isRemindedOf(
  user: FamilyMember,
  member: FamilyMember | undefined,
  responsibleId?: string,
): member is FamilyMember {
  if (!member || member.isArchived) return false;
  return responsibleId === user.id || canViewerMarkSlot(user, member);
}
