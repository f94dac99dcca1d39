import {
  BUNDLED_AVATARS,
  InteractiveCatAvatar,
  isCatMember,
  PetPortraitAvatar,
  resolveMemberAvatarSource,
  resolvePetSpeciesIcon,
} from '@/design';
import type { FamilyMember } from '@/domain/records/member';

/** The pet, which reacts when it is touched: it must not stand within a pressable. */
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

export function petIcon(pet: FamilyMember): string {
  return pet.avatarIconKey || resolvePetSpeciesIcon(pet);
}
