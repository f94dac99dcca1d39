import { MemberAvatar } from '@/components/members/MemberAvatar';
import type { FamilyMember } from '@/domain/records/member';
import { PetPortrait } from './pet/PetPortrait';

interface MemberPortraitProps {
  member: FamilyMember;
  /** Of a person's picture; a pet's is larger. */
  size: number;
}

const PET_SIZE = 68;

/** A person's round picture, or a pet that reacts when it is touched. */
export function MemberPortrait({ member, size }: MemberPortraitProps) {
  if (member.role === 'PET_NO_DEVICE') return <PetPortrait pet={member} size={PET_SIZE} />;
  return <MemberAvatar member={member} size={size} />;
}
