import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BUNDLED_AVATARS } from '@/design/avatars/avatarImages';
import { Avatar } from '../members/Avatar';
import { AvatarTile, AvatarTiles } from './AvatarTile';

const PICTURE_SIZE = 64;

const PRESET_PORTRAITS = ['viza', 'mama', 'misha'] as const;

export type PersonPortrait = (typeof PRESET_PORTRAITS)[number];

interface PersonPortraitsProps {
  onChoose: (portrait: PersonPortrait) => void;
  /** What the second portrait is called. */
  elena?: TextKey<'family'>;
}

/** The ready portraits of people. */
export function PersonPortraits({ onChoose, elena = 'avatar.presets.elena' }: PersonPortraitsProps) {
  const { t } = useAppTranslation('family');
  const names: Record<PersonPortrait, TextKey<'family'>> = {
    viza: 'avatar.presets.viza',
    mama: elena,
    misha: 'avatar.presets.misha',
  };
  return (
    <AvatarTiles>
      {PRESET_PORTRAITS.map((key) => (
        <AvatarTile key={key} label={t(names[key])} onPress={() => onChoose(key)} testID={`avatar-${key}`}>
          <Avatar name={t(names[key])} source={BUNDLED_AVATARS[key]} size={PICTURE_SIZE} />
        </AvatarTile>
      ))}
    </AvatarTiles>
  );
}
