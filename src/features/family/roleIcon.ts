/*
 * Maps a member's role to an icon name, with 'fam-member' for roles that the table leaves out.
 */
import type { MemberRole } from '@/domain/records/enumerations';

const roleIcons: Partial<Record<MemberRole, string>> = {
  ORGANIZER: 'fam-role-organizer',
  HELPER: 'fam-role-helper',
  CHILD_NO_DEVICE: 'fam-child',
  ADULT_NO_DEVICE: 'fam-adult',
  PET_NO_DEVICE: 'fam-pet',
};

export function roleIcon(role: MemberRole): string {
  return roleIcons[role] ?? 'fam-member';
}
