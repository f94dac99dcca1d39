import type { Href } from 'expo-router';
import type { FamilyMember } from '@/domain/records/member';

/** Where a member's own page stands. */
export function memberHref({ id, role }: FamilyMember): Href {
  const pathname = role === 'PET_NO_DEVICE' ? '/family/pet/[id]' : '/family/member/[id]';
  return { pathname, params: { id } };
}
