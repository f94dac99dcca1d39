import { BUNDLED_AVATARS } from '@/design/avatars/avatarImages';
import { resolveMemberAvatarSource } from '@/design/avatars/memberAvatars';
import { PET_SPECIES_OPTIONS } from '@/design/avatars/petSpecies';
import { InteractiveCatAvatar } from '@/design/gamification/InteractiveCatAvatar';
import { PetPortraitAvatar } from '@/design/gamification/PetPortraitAvatar';
import { GallerySection } from './GallerySection';

export function PetGallery() {
  return (
    <GallerySection title="InteractiveCatAvatar, PetPortraitAvatar" inRow>
      <InteractiveCatAvatar name="Барсик" source={BUNDLED_AVATARS.barsik} />
      <InteractiveCatAvatar name="Мурка" source={BUNDLED_AVATARS.cat} size={80} />
      {PET_SPECIES_OPTIONS.map(({ id, icon, labelRu }) => (
        <PetPortraitAvatar
          key={id}
          name={labelRu}
          speciesIcon={icon}
          source={resolveMemberAvatarSource({ role: 'PET_NO_DEVICE', petMeta: { species: labelRu } })}
        />
      ))}
      <PetPortraitAvatar name="Без портрета" />
    </GallerySection>
  );
}
