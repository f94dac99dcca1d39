/*
 * Draws a cat portrait that always takes taps, leaving the drawing to ReactingPet and the timing
 * to usePetReaction with the cat's moves. The code here decides which happy frame belongs to the
 * picture and whether the picture fills the circle.
 */
import { useAppTranslation } from '@/core/useAppTranslation';
import { type AvatarImage, BUNDLED_AVATARS, isPhoto, isSameImage } from '../avatars/avatarImages';
import { ReactingPet } from './ReactingPet';
import { catMoves, usePetReaction } from './usePetReaction';

interface InteractiveCatAvatarProps {
  name: string;
  source?: AvatarImage | null;
  /** Null means that there is none; without it the picture decides. */
  happySource?: AvatarImage | null;
  size?: number;
  testID?: string;
}

/** A cat that purrs when it is tapped. */
export function InteractiveCatAvatar({
  name,
  source,
  happySource,
  size = 64,
  testID = 'cat-avatar-interactive-btn',
}: InteractiveCatAvatarProps) {
  const { t } = useAppTranslation('ui');
  const reaction = usePetReaction(catMoves);
  const isPortrait = isSameImage(source, BUNDLED_AVATARS.barsik);
  // Undefined and null differ here: undefined lets the bundled portrait bring its own happy frame,
  // while null switches the swap off even for that portrait.
  const happyFrame = happySource === undefined && isPortrait ? BUNDLED_AVATARS.barsikHappy : happySource;
  // Another source paired with this happy frame is filled only during the reaction, then drawn as
  // before.
  const showsHappyPortrait = reaction.reacting && isSameImage(happyFrame, BUNDLED_AVATARS.barsikHappy);

  return (
    <ReactingPet
      name={name}
      reaction={reaction}
      picture={source}
      happyFrame={happyFrame ?? null}
      fill={isPortrait || isPhoto(source) || showsHappyPortrait}
      reactionLabel={t('gamification.reactions.purr')}
      hint={t('gamification.catReactionHint')}
      kind="cat"
      interactive
      size={size}
      testID={testID}
    />
  );
}
