import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useBreakpoint, useTheme } from '@/design';
import {
  BUILT_IN_REMINDER_SOUNDS,
  type BuiltInReminderSound,
  type ReminderSoundMeta,
  type SoundCategory,
} from '@/notifications/sounds';
import { isSupported } from './melodyActions';
import { PreviewButton } from './PreviewButton';
import { SoundRow } from './SoundRow';
import type { Melody } from './useMelodyPicker';

export function builtInSoundsOf(category: 'ALL' | SoundCategory): readonly ReminderSoundMeta[] {
  return category === 'ALL'
    ? BUILT_IN_REMINDER_SOUNDS
    : BUILT_IN_REMINDER_SOUNDS.filter((sound) => sound.category === category);
}

interface BuiltInSoundsProps {
  melody: Melody;
  category: 'ALL' | SoundCategory;
}

/** The melodies of the app, two beside each other where there is room. */
export function BuiltInSounds({ melody, category }: BuiltInSoundsProps) {
  const { spacing } = useTheme().theme;
  const { isCompact } = useBreakpoint();
  return (
    <View role="radiogroup" style={[styles.sounds, { marginHorizontal: -spacing.sm }]}>
      {builtInSoundsOf(category).map(({ key }) => (
        <View key={key} style={[isCompact ? styles.whole : styles.half, { paddingHorizontal: spacing.sm }]}>
          <BuiltInSound melody={melody} sound={key} />
        </View>
      ))}
    </View>
  );
}

function BuiltInSound({ melody, sound }: { melody: Melody; sound: BuiltInReminderSound }) {
  const { t } = useAppTranslation('notifications');
  const title = t(`sounds.items.${sound}.label`);
  return (
    <SoundRow
      label={title}
      subtitle={t(`sounds.items.${sound}.subtitle`)}
      selected={melody.settings.sound === sound}
      onSelect={() => melody.act((actions) => actions.handleSelectSound(sound, true))}
      // Comes with a newer package of the app.
      mark={isSupported(sound, melody.capabilities) ? undefined : 'APK'}
    >
      <PreviewButton melody={melody} sound={sound} title={title} />
    </SoundRow>
  );
}

const styles = StyleSheet.create({
  sounds: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  whole: { width: '100%' },
  half: { width: '50%' },
});
