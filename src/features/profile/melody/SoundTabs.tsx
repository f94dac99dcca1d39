import { Pressable, StyleSheet, Text, View } from 'react-native';
import { pressOnSpace } from '@/components/controls/spaceKey';
import { useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { SoundCategoryTab } from '@/notifications/sounds';

interface SoundTabsProps {
  tabs: readonly (SoundCategoryTab & { count?: number })[];
  activeKey: SoundCategoryTab['key'];
  onSelect: (key: SoundCategoryTab['key']) => void;
}

/** The kinds of sounds. They wrap: five of them with their numbers are too much for one line of a phone. */
export function SoundTabs({ tabs, activeKey, onSelect }: SoundTabsProps) {
  const { spacing } = useTheme().theme;
  return (
    <View role="tablist" style={[styles.tabs, { gap: spacing.xs }]}>
      {tabs.map(({ key, label, count }) => (
        <Tab
          key={key}
          label={label}
          count={count}
          isActive={key === activeKey}
          onPress={() => onSelect(key)}
        />
      ))}
    </View>
  );
}

interface TabProps {
  label: string;
  count?: number;
  isActive: boolean;
  onPress: () => void;
}

function Tab({ label, count, isActive, onPress }: TabProps) {
  const { colors, opacity, radius, spacing, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const color = isActive ? colors.primary : colors.onSurfaceVariant;
  return (
    <Pressable
      {...focusHandlers}
      {...pressOnSpace(onPress)}
      role="tab"
      aria-selected={isActive}
      onPress={() => onPress()}
      style={({ pressed }) => [
        styles.tab,
        {
          gap: spacing.xs,
          paddingHorizontal: spacing.sm + 1,
          borderRadius: radius.full,
          backgroundColor: isActive ? colors.primarySoft : colors.glass.cardSubtleFill,
          borderColor: isActive ? colors.primary : colors.glass.rimBorder,
        },
        focused ? ringOutline(colors) : noBrowserRing,
        pressed && { opacity: opacity.pressed },
      ]}
    >
      <Text style={[typography.labelLg, { color, fontWeight: isActive ? '600' : '500' }]}>{label}</Text>
      {count ? <Text style={[typography.labelMd, typography.tabular, { color }]}>{count}</Text> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', flexWrap: 'wrap' },
  tab: { flexDirection: 'row', alignItems: 'center', minHeight: 44, borderWidth: 1 },
});
