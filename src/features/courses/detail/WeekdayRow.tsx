import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { EVERY_DAY, withToggledWeekday } from './quickEdit';

const LINK_REACH = { top: 12, right: 12, bottom: 12, left: 12 };

interface WeekdayRowProps {
  weekdays: readonly number[];
  onChange: (weekdays: number[]) => void;
}

export function WeekdayRow({ weekdays, onChange }: WeekdayRowProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.xs }}>
      <View style={[styles.caption, { gap: spacing.sm }]}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('courseDetail.edit.weekdaysLabel')}
        </Text>
        {weekdays.length < EVERY_DAY.length && (
          <EveryDayLink label={t('courseDetail.edit.everyDay')} onPress={() => onChange(EVERY_DAY)} />
        )}
      </View>
      <View style={[styles.days, { gap: spacing.xs }]}>
        {EVERY_DAY.map((day) => (
          <DayButton
            key={day}
            label={shortWeekdayByIsoIndex(day, locale)}
            chosen={weekdays.includes(day)}
            onPress={() => onChange(withToggledWeekday(weekdays, day))}
          />
        ))}
      </View>
    </View>
  );
}

function EveryDayLink({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea reach={LINK_REACH} onPress={onPress} style={{ borderRadius: radius.xs }}>
      <Text style={[typography.labelLg, { color: colors.primary }]}>{label}</Text>
    </PressArea>
  );
}

function DayButton({ label, chosen, onPress }: { label: string; chosen: boolean; onPress: () => void }) {
  const { colors, componentSizes, radius, typography } = useTheme().theme;
  return (
    <PressArea
      accessibilityState={{ selected: chosen }}
      aria-pressed={chosen}
      onPress={onPress}
      style={[
        styles.day,
        { minHeight: componentSizes.touchMin, borderRadius: radius.sm },
        chosen
          ? { backgroundColor: colors.primary, borderColor: colors.primary }
          : { backgroundColor: colors.glass.cardFill, borderColor: colors.glass.rimBorder },
      ]}
    >
      <Text
        numberOfLines={1}
        style={[typography.labelLg, { color: chosen ? colors.onPrimary : colors.onSurface }]}
      >
        {label}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  caption: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 24 },
  days: { flexDirection: 'row', flexWrap: 'wrap' },
  day: { ...restOfRow(28), alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
