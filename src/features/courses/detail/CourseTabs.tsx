import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';

export type CourseTab = 'edit' | 'from-date' | 'pause' | 'archive';

const TABS: ReadonlyArray<{ tab: CourseTab; label: TextKey<'cabinet'> }> = [
  { tab: 'edit', label: 'courseDetail.tabs.edit' },
  { tab: 'from-date', label: 'courseDetail.tabs.fromDate' },
  { tab: 'pause', label: 'courseDetail.tabs.pause' },
  { tab: 'archive', label: 'courseDetail.tabs.archive' },
];

interface CourseTabsProps {
  chosen: CourseTab;
  onChoose: (tab: CourseTab) => void;
}

/** Two tabs in a row: their labels are too long for four. */
export function CourseTabs({ chosen, onChoose }: CourseTabsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View role="tablist" style={[styles.tabs, { gap: spacing.sm }]}>
      {TABS.map(({ tab, label }) => (
        <Tab key={tab} label={t(label)} chosen={tab === chosen} onPress={() => onChoose(tab)} />
      ))}
    </View>
  );
}

function Tab({ label, chosen, onPress }: { label: string; chosen: boolean; onPress: () => void }) {
  const { colors, componentSizes, elevation, radius, typography } = useTheme().theme;
  return (
    <PressArea
      role="tab"
      aria-selected={chosen}
      onPress={onPress}
      style={[
        styles.tab,
        { minHeight: componentSizes.touchMin, borderRadius: radius.md },
        chosen
          ? { backgroundColor: colors.primary, borderColor: colors.primary, ...elevation.sm }
          : { backgroundColor: colors.glass.cardFill, borderColor: colors.glass.rimBorder },
      ]}
    >
      <Text
        style={[
          typography.labelLg,
          styles.label,
          { color: chosen ? colors.onPrimary : colors.onSurface, fontWeight: chosen ? '600' : '500' },
        ]}
      >
        {label}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', flexWrap: 'wrap' },
  tab: {
    flexGrow: 1,
    flexBasis: '45%',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
  },
  label: { textAlign: 'center' },
});
