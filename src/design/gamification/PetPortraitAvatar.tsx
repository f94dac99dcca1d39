/*
 * Draws a pet from its picture, the owner's photo or an icon, and picks the happy frame and the
 * reaction label to match. The choices are made on each render and handed to ReactingPet, together
 * with the state and animated styles from usePetReaction.
 */
import { useAppTranslation } from '@/core/useAppTranslation';
import { type AvatarImage, BUNDLED_AVATARS, isSameImage } from '../avatars/avatarImages';
import { KalvioIcon } from '../icons/KalvioIcon';
import { ReactingPet } from './ReactingPet';
import { petMoves, usePetReaction } from './usePetReaction';

interface PetPortraitAvatarProps {
  name: string;
  source?: AvatarImage | null;
  /** Null means that there is none; without it the picture decides. */
  happySource?: AvatarImage | null;
  speciesIcon?: string;
  /** The source is the owner's own photo. */
  hasUserPhoto?: boolean;
  interactive?: boolean;
  size?: number;
  testID?: string;
}

/** Any pet, with a sound that fits its picture. */
export function PetPortraitAvatar({
  name,
  source,
  happySource,
  speciesIcon,
  hasUserPhoto = false,
  interactive = true,
  size = 68,
  testID,
}: PetPortraitAvatarProps) {
  const { t } = useAppTranslation('ui');
  const reaction = usePetReaction(petMoves);
  // A photo of the owner's is never taken for a bundled picture, so it gets neither the happy
  // frame nor the label of one.
  const isDogPicture = !hasUserPhoto && isSameImage(source, BUNDLED_AVATARS.dog);
  const isCatPortrait = !hasUserPhoto && isSameImage(source, BUNDLED_AVATARS.barsik);

  // Asked only when happySource is undefined; an explicit null skips it.
  const happyFrameOfPicture = () => {
    if (isDogPicture) return BUNDLED_AVATARS.dogHappy;
    return isCatPortrait ? BUNDLED_AVATARS.barsikHappy : null;
  };
  // The picture is asked before the species: the bundled cat portrait with the bird icon still
  // purrs. A species without a sound here, such as a photo with fam-pet-cat, gets the heart.
  const reactionLabel = () => {
    if (isCatPortrait) return t('gamification.reactions.purr');
    if (isDogPicture || (hasUserPhoto && speciesIcon === 'fam-pet-dog'))
      return t('gamification.reactions.woof');
    return speciesIcon === 'fam-pet-bird' ? t('gamification.reactions.chirp') : '♥';
  };

  return (
    <ReactingPet
      name={name}
      reaction={reaction}
      picture={source}
      happyFrame={happySource === undefined ? happyFrameOfPicture() : happySource}
      fallback={<KalvioIcon name="fam-pet" size={Math.round(size * 0.6)} appearance="3d" />}
      fill={hasUserPhoto || isCatPortrait}
      reactionLabel={reactionLabel()}
      hint={t('gamification.petReactionHint')}
      kind="pet"
      interactive={interactive}
      size={size}
      testID={testID}
    />
  );
}
