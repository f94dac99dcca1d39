import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { getSoundCategoryTabs, type SoundCategoryTab } from '@/notifications/sounds';
import { BuiltInSounds, builtInSoundsOf } from './BuiltInSounds';
import { PhoneSounds } from './PhoneSounds';
import { SoundTabs } from './SoundTabs';
import { PhoneSoundRow, SilentRow } from './SpecialSounds';
import type { Melody } from './useMelodyPicker';

/** All sounds to choose from. */
export function MelodyDrawer({ melody }: { melody: Melody }) {
  const { colors, spacing } = useTheme().theme;
  const { locale } = useAppTranslation();
  const [active, setActive] = useState<SoundCategoryTab['key']>('ALL');
  const tabs = getSoundCategoryTabs(locale).map(({ key, label }) => ({
    key,
    label,
    count: key === 'PHONE' ? melody.phoneSounds?.length : builtInSoundsOf(key).length,
  }));
  return (
    <View style={{ gap: spacing.md }}>
      <SoundTabs tabs={tabs} activeKey={active} onSelect={setActive} />
      {active === 'PHONE' ? (
        <PhoneSounds melody={melody} />
      ) : (
        <BuiltInSounds melody={melody} category={active} />
      )}
      <View style={[styles.special, { paddingTop: spacing.sm, borderTopColor: colors.outlineVariant }]}>
        {active !== 'PHONE' && <PhoneSoundRow melody={melody} />}
        <SilentRow melody={melody} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ special: { borderTopWidth: 1 } });
