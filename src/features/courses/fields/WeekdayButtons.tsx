import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { EVERY_DAY } from '../wizard/scheduleModes';

interface WeekdayButtonsProps {
  /** 1 is Monday. */
  chosen: readonly number[];
  onToggle: (day: number) => void;
}

export function WeekdayButtons({ chosen, onToggle }: WeekdayButtonsProps) {
  const { spacing } = useTheme().theme;
  const { locale } = useAppTranslation();
  return (
    <View style={[styles.week, { gap: spacing.xs }]}>
      {EVERY_DAY.map((day) => (
        <DayButton
          key={day}
          label={shortWeekdayByIsoIndex(day, locale)}
          checked={chosen.includes(day)}
          onToggle={() => onToggle(day)}
        />
      ))}
    </View>
  );
}

function DayButton({ label, checked, onToggle }: { label: string; checked: boolean; onToggle: () => void }) {
  const { colors, componentSizes, radius, typography } = useTheme().theme;
  return (
    <PressArea
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={onToggle}
      style={[
        styles.day,
        {
          minHeight: componentSizes.touchMin,
          borderRadius: radius.sm,
          borderColor: checked ? colors.primary : colors.outlineVariant,
          backgroundColor: checked ? colors.primary : colors.glass.cardFill,
        },
      ]}
    >
      <Text
        numberOfLines={1}
        style={[typography.labelLg, { color: checked ? colors.onPrimary : colors.onSurface }]}
      >
        {label}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  week: { flexDirection: 'row', flexWrap: 'wrap', maxWidth: 560 },
  day: { ...restOfRow(28), borderWidth: 1, alignItems: 'center', justifyContent: 'center' },
});
