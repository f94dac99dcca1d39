import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useTheme } from '@/design';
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
  const { colors, radius, spacing, typography } = useTheme().theme;
  const color = isActive ? colors.primary : colors.onSurfaceVariant;
  return (
    <PressArea
      role="tab"
      aria-selected={isActive}
      onPress={onPress}
      style={[
        styles.tab,
        {
          gap: spacing.xs,
          paddingHorizontal: spacing.sm + 1,
          borderRadius: radius.full,
          backgroundColor: isActive ? colors.primarySoft : colors.glass.cardSubtleFill,
          borderColor: isActive ? colors.primary : colors.glass.rimBorder,
        },
      ]}
    >
      <Text style={[typography.labelLg, { color, fontWeight: isActive ? '600' : '500' }]}>{label}</Text>
      {count ? <Text style={[typography.labelMd, typography.tabular, { color }]}>{count}</Text> : null}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', flexWrap: 'wrap' },
  tab: { flexDirection: 'row', alignItems: 'center', minHeight: 44, borderWidth: 1 },
});
