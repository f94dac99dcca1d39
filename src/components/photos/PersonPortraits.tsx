import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BUNDLED_AVATARS } from '@/design/avatars/avatarImages';
import { Avatar } from '../members/Avatar';
import { AvatarTile, AvatarTiles } from './AvatarTile';

const PICTURE_SIZE = 64;

export type PersonPortrait = 'viza' | 'mama' | 'misha';

interface PersonPortraitsProps {
  onChoose: (portrait: PersonPortrait) => void;
  /** What the second portrait is called. */
  elena?: TextKey<'family'>;
}

/** The ready portraits of people. */
export function PersonPortraits({ onChoose, elena = 'avatar.presets.elena' }: PersonPortraitsProps) {
  const { t } = useAppTranslation('family');
  const portraits: [PersonPortrait, TextKey<'family'>][] = [
    ['viza', 'avatar.presets.viza'],
    ['mama', elena],
    ['misha', 'avatar.presets.misha'],
  ];
  return (
    <AvatarTiles>
      {portraits.map(([key, name]) => (
        <AvatarTile key={key} label={t(name)} onPress={() => onChoose(key)} testID={`avatar-${key}`}>
          <Avatar name={t(name)} source={BUNDLED_AVATARS[key]} size={PICTURE_SIZE} />
        </AvatarTile>
      ))}
    </AvatarTiles>
  );
}
