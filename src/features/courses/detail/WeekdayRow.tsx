import { Pressable, StyleSheet, Text, View } from 'react-native';
import { shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { EVERY_DAY, withToggledWeekday } from './quickEdit';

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
  const { colors, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      hitSlop={12}
      onPress={onPress}
      style={({ pressed }) => [
        { borderRadius: radius.xs },
        pressed && { opacity: opacity.pressed },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <Text style={[typography.labelLg, { color: colors.primary }]}>{label}</Text>
    </Pressable>
  );
}

function DayButton({ label, chosen, onPress }: { label: string; chosen: boolean; onPress: () => void }) {
  const { colors, componentSizes, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      accessibilityState={{ selected: chosen }}
      aria-pressed={chosen}
      onPress={onPress}
      style={({ pressed }) => [
        styles.day,
        { minHeight: componentSizes.touchMin, borderRadius: radius.sm },
        chosen
          ? { backgroundColor: colors.primary, borderColor: colors.primary }
          : { backgroundColor: colors.glass.cardFill, borderColor: colors.glass.rimBorder },
        pressed && { opacity: opacity.pressed },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <Text
        numberOfLines={1}
        style={[typography.labelLg, { color: chosen ? colors.onPrimary : colors.onSurface }]}
      >
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  caption: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 24 },
  days: { flexDirection: 'row' },
  day: { flex: 1, minWidth: 0, alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
