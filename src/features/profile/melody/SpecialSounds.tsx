import { StyleSheet, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import { PreviewButton } from './PreviewButton';
import { SoundRow } from './SoundRow';
import type { Melody } from './useMelodyPicker';

/** A sound of the phone in place of a melody. */
export function PhoneSoundRow({ melody }: { melody: Melody }) {
  const { t } = useAppTranslation('profile');
  const { sound, systemSoundUri, systemSoundTitle } = melody.settings;
  const hasPicker = melody.capabilities.supportsSystemSoundPicker;
  const title = t('reminders.systemSoundRowLabel');
  const pick = () => melody.act((actions) => actions.handlePickSystemSound());
  const select = () => melody.act((actions) => actions.handleSelectSound('SYSTEM', true));
  return (
    <SoundRow
      label={title}
      subtitle={
        systemSoundTitle ||
        t(hasPicker ? 'reminders.systemSoundPickHint' : 'reminders.systemSoundDefaultHint')
      }
      selected={sound === 'SYSTEM'}
      onSelect={hasPicker && !systemSoundUri ? pick : select}
    >
      {hasPicker && (
        <Button
          size="sm"
          variant="tonal"
          label={t(systemSoundTitle ? 'reminders.changeSoundBtn' : 'reminders.chooseSoundBtn')}
          accessibilityLabel={t('reminders.pickSystemSoundA11y')}
          onPress={pick}
        />
      )}
      <PreviewButton melody={melody} sound="SYSTEM" uri={systemSoundUri} title={systemSoundTitle || title} />
    </SoundRow>
  );
}

/** The one sound of the phone that a plain notification can have. */
export function DefaultSoundRow({ melody }: { melody: Melody }) {
  const { t } = useAppTranslation('profile');
  return (
    <SoundRow
      label={t('reminders.phoneDefaultTitle')}
      subtitle={t('reminders.phoneDefaultSubtitle')}
      selected={melody.settings.sound === 'SYSTEM'}
      onSelect={() => melody.act((actions) => actions.handleSelectSound('SYSTEM'))}
    />
  );
}

export function SilentRow({ melody }: { melody: Melody }) {
  const { colors, componentSizes, iconSizes } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  return (
    <SoundRow
      label={t('reminders.silentRowLabel')}
      subtitle={t('reminders.silentRowSubtitle')}
      selected={melody.settings.sound === 'SILENT'}
      onSelect={() => melody.act((actions) => actions.handleSelectSound('SILENT'))}
    >
      <View style={[styles.icon, { width: componentSizes.touchMin }]}>
        <DecorativeIcon name="sys-sound-off" size={iconSizes.sm} color={colors.onSurfaceVariant} />
      </View>
    </SoundRow>
  );
}

const styles = StyleSheet.create({ icon: { alignItems: 'center' } });
