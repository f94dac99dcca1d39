import {
  Avatar,
  BUNDLED_AVATARS,
  InteractiveCatAvatar,
  isCatMember,
  PetPortraitAvatar,
  resolveMemberAvatarSource,
  resolvePetSpeciesIcon,
} from '@/design';
import type { FamilyMember } from '@/domain/records/member';

interface MemberPortraitProps {
  member: FamilyMember;
  /** Of a person's picture; a pet's is larger. */
  size: number;
}

const PET_SIZE = 68;

/** A person's round picture, or a pet that reacts when it is touched: that one must not stand within a pressable. */
export function MemberPortrait({ member, size }: MemberPortraitProps) {
  const source = resolveMemberAvatarSource(member);
  if (member.role !== 'PET_NO_DEVICE') {
    return <Avatar name={member.name} initials={member.initials} source={source} size={size} />;
  }
  if (isCatMember(member)) {
    return <InteractiveCatAvatar name={member.name} source={source ?? BUNDLED_AVATARS.cat} size={PET_SIZE} />;
  }
  return (
    <PetPortraitAvatar
      name={member.name}
      source={source ?? BUNDLED_AVATARS.pet}
      speciesIcon={petIcon(member)}
      hasUserPhoto={Boolean(member.avatarBase64)}
      size={PET_SIZE}
    />
  );
}

export function petIcon(pet: FamilyMember): string {
  return pet.avatarIconKey || resolvePetSpeciesIcon(pet);
}
