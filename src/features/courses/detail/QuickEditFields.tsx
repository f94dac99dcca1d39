import { StyleSheet, Text, View } from 'react-native';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, DatePickerField, TextInputField, useTheme } from '@/design';
import { getUnitLabel } from '@/domain/labels';
import type { Course } from '@/domain/records/course';
import type { QuickEdit } from './quickEdit';
import { TimeRows } from './TimeRows';
import { WeekdayRow } from './WeekdayRow';

interface QuickEditFieldsProps {
  course: Course;
  edit: QuickEdit;
  onEdit: (changes: Partial<QuickEdit>) => void;
}

/** The dose, and of the schedule what its kind has. */
export function QuickEditFields({ course, edit, onEdit }: QuickEditFieldsProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const { kind } = course.schedule;
  return (
    <>
      <TextInputField
        label={t('courseDetail.edit.doseLabel', { unit: getUnitLabel(course.doseUnit, locale) })}
        inputMode="decimal"
        value={edit.doseText}
        onChangeText={(doseText) => onEdit({ doseText })}
      />
      {kind === 'EVERY_N_DAYS' && <IntervalDays edit={edit} onChange={onEdit} />}
      {kind === 'DAILY' && (
        <WeekdayRow weekdays={edit.weekdays} onChange={(weekdays) => onEdit({ weekdays })} />
      )}
      {kind === 'EVERY_N_HOURS' && (
        <TextInputField
          label={t('courseDetail.edit.intervalHoursLabel')}
          inputMode="numeric"
          value={edit.intervalHoursText}
          onChangeText={(intervalHoursText) => onEdit({ intervalHoursText })}
        />
      )}
      {kind !== 'PRN' && (
        <TimeRows
          times={edit.times}
          isStartOnly={kind === 'EVERY_N_HOURS'}
          onChange={(times) => onEdit({ times })}
        />
      )}
    </>
  );
}

const INTERVAL_PRESETS: ReadonlyArray<{ days: number; label: TextKey<'cabinet'> }> = [
  { days: 1, label: 'courseDetail.edit.intervalPresetDaily' },
  { days: 2, label: 'courseDetail.edit.intervalPresetEveryOtherDay' },
  { days: 3, label: 'courseDetail.edit.intervalPresetEveryN' },
  { days: 7, label: 'courseDetail.edit.intervalPresetWeekly' },
  { days: 14, label: 'courseDetail.edit.intervalPresetEveryN' },
];

interface IntervalDaysProps {
  edit: QuickEdit;
  onChange: (changes: Partial<QuickEdit>) => void;
}

function IntervalDays({ edit, onChange }: IntervalDaysProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.sm }}>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
        {t('courseDetail.edit.intervalDaysSection')}
      </Text>
      <View style={[styles.wrapping, { gap: spacing.sm }]}>
        {INTERVAL_PRESETS.map(({ days, label }) => (
          <Chip
            key={days}
            label={t(label, { count: days })}
            selected={edit.intervalDaysText === String(days)}
            onPress={() => onChange({ intervalDaysText: String(days) })}
          />
        ))}
      </View>
      <View style={[styles.beside, { gap: spacing.sm }]}>
        <TextInputField
          label={t('courseDetail.edit.daysBetweenLabel')}
          inputMode="numeric"
          testID="course-edit-interval-days"
          value={edit.intervalDaysText}
          onChangeText={(intervalDaysText) => onChange({ intervalDaysText })}
          containerStyle={styles.half}
        />
        <DatePickerField
          label={t('courseDetail.edit.anchorDateLabel')}
          testID="course-edit-start-date"
          value={edit.startDateIso}
          onChange={(startDateIso) => onChange({ startDateIso })}
          containerStyle={styles.half}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  wrapping: { flexDirection: 'row', flexWrap: 'wrap' },
  // A label of two lines must not push its field out of the row.
  beside: { flexDirection: 'row', alignItems: 'flex-end' },
  half: { flex: 1, minWidth: 0 },
});
