import { StyleSheet, Text, View } from 'react-native';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Chip, DatePickerField, TimePickerField, useTheme } from '@/design';
import { type FigureRule, numberText } from '@/domain/intakes/typedFigures';
import type { Course } from '@/domain/records/course';
import { formatDoseLabel, getUnitLabel } from '@/domain/records/labels';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { TimeRows } from '../fields/TimeRows';
import { hoursAdvice } from '../wizard/stepChecks';
import { intervalOf, newDoseOf, nextRow, type QuickEdit } from './quickEdit';
import { doseRuleOf, storedStages } from './typedDose';
import { WeekdayRow } from './WeekdayRow';

interface QuickEditFieldsProps {
  course: Course;
  edit: QuickEdit;
  onEdit: (changes: Partial<QuickEdit>) => void;
}

/** The dose, and of the schedule what its kind has. */
export function QuickEditFields({ course, edit, onEdit }: QuickEditFieldsProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const today = useTodayIso();
  const { kind } = course.schedule;
  const intervalRule = intervalOf(course.schedule)?.rule;
  const label = (dose: number) => formatDoseLabel(dose, course.doseUnit, locale);
  const stages = storedStages(course).map(({ doseAmount }) => label(doseAmount));
  const hasDosesByTime = edit.rows.some(({ dose }) => dose);

  const doseHint = () => {
    if (stages.length > 0) return t('courseDetail.edit.stagesHint', { doses: stages.join(' → ') });
    return hasDosesByTime ? t('courseDetail.edit.dosesByTimeHint') : undefined;
  };
  const rowLabel = (index: number) => {
    const name =
      edit.rows.length === 1
        ? t('courseDetail.edit.intakeTime')
        : t('courseDetail.edit.intakeIndex', { index: index + 1 });
    if (!hasDosesByTime) return name;
    const dose =
      newDoseOf(course, edit, today) ?? edit.rows[index].dose ?? effectiveDoseForDate(course, today);
    return `${name} · ${label(dose)}`;
  };

  return (
    <>
      <FigureField
        label={t('courseDetail.edit.doseLabel', { unit: getUnitLabel(course.doseUnit, locale) })}
        value={edit.doseText ?? numberText(edit.shownDose, locale)}
        rule={doseRuleOf(course)}
        hint={doseHint()}
        onChangeText={(doseText) => onEdit({ doseText })}
      />
      {kind === 'EVERY_N_DAYS' && intervalRule && (
        <IntervalDays edit={edit} rule={intervalRule} onChange={onEdit} />
      )}
      {kind === 'DAILY' && (
        <WeekdayRow weekdays={edit.weekdays} onChange={(weekdays) => onEdit({ weekdays })} />
      )}
      {kind === 'EVERY_N_HOURS' && intervalRule && (
        <>
          <FigureField
            label={t('courseDetail.edit.intervalHoursLabel')}
            value={edit.intervalText}
            rule={intervalRule}
            advice={hoursAdvice(edit.intervalText, 'courseDetail.edit.useDaysInNewCourse', locale)}
            onChangeText={(intervalText) => onEdit({ intervalText })}
          />
          <TimePickerField
            label={t('courseDetail.edit.firstIntakeTime')}
            value={edit.rows[0].time}
            onChange={(time) => onEdit({ rows: [{ time }] })}
            testID={timeTestID(0)}
          />
        </>
      )}
      {kind !== 'PRN' && kind !== 'EVERY_N_HOURS' && (
        <TimeRows
          rows={edit.rows}
          labelOf={rowLabel}
          addLabel={t('courseDetail.edit.addIntakeTime')}
          nextRow={nextRow(edit.rows)}
          testIDOf={timeTestID}
          onChange={(rows) => onEdit({ rows })}
        />
      )}
    </>
  );
}

const timeTestID = (index: number) => (index === 0 ? 'course-edit-time-btn' : `course-edit-time-${index}`);

const INTERVAL_PRESETS: ReadonlyArray<{ days: number; label: TextKey<'cabinet'> }> = [
  { days: 1, label: 'courseDetail.edit.intervalPresetDaily' },
  { days: 2, label: 'courseDetail.edit.intervalPresetEveryOtherDay' },
  { days: 3, label: 'courseDetail.edit.intervalPresetEveryN' },
  { days: 7, label: 'courseDetail.edit.intervalPresetWeekly' },
  { days: 14, label: 'courseDetail.edit.intervalPresetEveryN' },
];

interface IntervalDaysProps {
  edit: QuickEdit;
  rule: FigureRule;
  onChange: (changes: Partial<QuickEdit>) => void;
}

function IntervalDays({ edit, rule, onChange }: IntervalDaysProps) {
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
            selected={edit.intervalText === String(days)}
            onPress={() => onChange({ intervalText: String(days) })}
          />
        ))}
      </View>
      <FieldPair>
        <FigureField
          label={t('courseDetail.edit.daysBetweenLabel')}
          testID="course-edit-interval-days"
          value={edit.intervalText}
          rule={rule}
          onChangeText={(intervalText) => onChange({ intervalText })}
        />
        <DatePickerField
          label={t('courseDetail.edit.anchorDateLabel')}
          testID="course-edit-start-date"
          value={edit.startDateIso}
          onChange={(startDateIso) => onChange({ startDateIso })}
        />
      </FieldPair>
    </View>
  );
}

const styles = StyleSheet.create({
  wrapping: { flexDirection: 'row', flexWrap: 'wrap' },
});
