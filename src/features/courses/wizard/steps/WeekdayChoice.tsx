import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';

const WEEKDAYS = [1, 2, 3, 4, 5, 6, 7];
const SUNDAY = 7;
const EVERY_OTHER = [1, 3, 5];

interface WeekdayChoiceProps {
  /** 1 is Monday. */
  daysOfWeek: readonly number[];
  onToggleWeekday: (day: number) => void;
  onSetDaysOfWeek: (days: number[]) => void;
}

export function WeekdayChoice({ daysOfWeek, onToggleWeekday, onSetDaysOfWeek }: WeekdayChoiceProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const nameOf = (day: number) => shortWeekdayByIsoIndex(day, locale);
  const presets = [
    { value: [SUNDAY], label: t('wizard.schedule.oncePerWeekPreset', { day: nameOf(SUNDAY) }) },
    { value: EVERY_OTHER, label: EVERY_OTHER.map(nameOf).join(' / ') },
    { value: [1, 2, 3, 4, 5], label: t('wizard.schedule.weekdaysPreset') },
    { value: [6, 7], label: t('wizard.schedule.weekendsPreset') },
  ];
  return (
    <View style={{ gap: spacing.md }}>
      <View style={[styles.week, { gap: spacing.xs }]}>
        {WEEKDAYS.map((day) => (
          <DayButton
            key={day}
            label={nameOf(day)}
            checked={daysOfWeek.includes(day)}
            onToggle={() => onToggleWeekday(day)}
          />
        ))}
      </View>
      <ChoiceChips
        options={presets}
        isSelected={(days) => days.join() === daysOfWeek.join()}
        onSelect={onSetDaysOfWeek}
      />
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
  week: { flexDirection: 'row', maxWidth: 560 },
  day: { flex: 1, minWidth: 0, borderWidth: 1, alignItems: 'center', justifyContent: 'center' },
});
