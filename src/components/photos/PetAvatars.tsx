import { useAppTranslation } from '@/core/useAppTranslation';
import { BUNDLED_AVATARS } from '@/design/avatars/avatarImages';
import { getLocalizedPetSpeciesOptions, type PetSpeciesOption } from '@/design/avatars/petSpecies';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { Avatar } from '../members/Avatar';
import { AvatarTile, AvatarTiles } from './AvatarTile';

const PICTURE_SIZE = 56;

interface PetAvatarsProps {
  /** The icon of the species that is marked as chosen, or "barsik" for the cat's portrait. */
  selected: string | null;
  onSpecies: (option: PetSpeciesOption) => void;
  /** The cat's portrait, "barsik" among the bundled ones. */
  onCatPortrait: () => void;
}

/** The ready pictures of pets: one for each species, and the portrait of a cat. */
export function PetAvatars({ selected, onSpecies, onCatPortrait }: PetAvatarsProps) {
  const { t, locale } = useAppTranslation('family');
  return (
    <AvatarTiles>
      {getLocalizedPetSpeciesOptions(locale).map((option) => (
        <AvatarTile
          key={option.id}
          label={option.shortLabel}
          selected={selected === option.icon}
          onPress={() => onSpecies(option)}
          testID={`avatar-${option.id}`}
        >
          <DecorativeIcon name={option.icon} size={PICTURE_SIZE} appearance="3d" />
        </AvatarTile>
      ))}
      <AvatarTile
        label={t('avatar.catPortrait')}
        selected={selected === 'barsik'}
        onPress={onCatPortrait}
        testID="avatar-barsik"
      >
        <Avatar name={t('avatar.barsikName')} source={BUNDLED_AVATARS.barsik} size={PICTURE_SIZE} isPet />
      </AvatarTile>
    </AvatarTiles>
  );
}
