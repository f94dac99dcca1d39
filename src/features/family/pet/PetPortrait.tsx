import {
  BUNDLED_AVATARS,
  InteractiveCatAvatar,
  isCatMember,
  PetPortraitAvatar,
  resolveMemberAvatarSource,
} from '@/design';
import type { FamilyMember } from '@/domain/records/member';
import { petIcon } from '../MemberPortrait';

/** The pet, which reacts when it is touched. */
export function PetPortrait({ pet, size }: { pet: FamilyMember; size: number }) {
  const source = resolveMemberAvatarSource(pet);
  if (isCatMember(pet)) {
    return <InteractiveCatAvatar name={pet.name} source={source ?? BUNDLED_AVATARS.cat} size={size} />;
  }
  return (
    <PetPortraitAvatar
      name={pet.name}
      source={source ?? BUNDLED_AVATARS.pet}
      speciesIcon={petIcon(pet)}
      hasUserPhoto={Boolean(pet.avatarBase64)}
      size={size}
    />
  );
}
