import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { reminderReach } from '@/notifications/reminderReach';
import { getSoundCategoryTabs, type SoundCategoryTab } from '@/notifications/sounds';
import { BuiltInSounds, builtInSoundsOf } from './BuiltInSounds';
import { PhoneSounds } from './PhoneSounds';
import { SoundTabs } from './SoundTabs';
import { DefaultSoundRow, PhoneSoundRow, SilentRow } from './SpecialSounds';
import type { Melody } from './useMelodyPicker';

/** All sounds to choose from. */
export function MelodyDrawer({ melody }: { melody: Melody }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const [active, setActive] = useState<SoundCategoryTab['key']>('ALL');
  const reach = reminderReach();
  const tabs = getSoundCategoryTabs(locale)
    .filter(({ key }) => key !== 'PHONE' || reach === 'alarms')
    .map(({ key, label }) => ({
      key,
      label,
      count: key === 'PHONE' ? melody.phoneSounds?.length : builtInSoundsOf(key).length,
    }));
  return (
    <View style={{ gap: spacing.md }}>
      {reach === 'notifications' && (
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t('reminders.hearByTestHint')}
        </Text>
      )}
      <SoundTabs tabs={tabs} activeKey={active} onSelect={setActive} />
      {active === 'PHONE' ? (
        <PhoneSounds melody={melody} />
      ) : (
        <BuiltInSounds melody={melody} category={active} />
      )}
      <View style={[styles.special, { paddingTop: spacing.sm, borderTopColor: colors.outlineVariant }]}>
        {reach === 'alarms' && active !== 'PHONE' && <PhoneSoundRow melody={melody} />}
        {reach === 'notifications' && <DefaultSoundRow melody={melody} />}
        <SilentRow melody={melody} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ special: { borderTopWidth: 1 } });
