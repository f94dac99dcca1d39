import { Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { TextInputField, useTheme } from '@/design';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import { SCHEDULE_MODES, type ScheduleMode } from '../scheduleModes';
import { hoursAdvice } from '../stepChecks';
import { WeekdayChoice } from './WeekdayChoice';

const DAY_INTERVALS = ['2', '3', '7', '14'] as const;
const HOUR_INTERVALS = ['4', '6', '8', '12'];

interface ScheduleModeStepProps {
  scheduleMode: ScheduleMode;
  daysOfWeek: readonly number[];
  intervalDays: string;
  intervalHours: string;
  prnMinHours: string;
  prnMaxPerDay: string;
  prnCondition: string;
  onSelectScheduleMode: (mode: ScheduleMode) => void;
  onToggleWeekday: (day: number) => void;
  onSetDaysOfWeek: (days: number[]) => void;
  onChangeIntervalDays: (text: string) => void;
  onChangeIntervalHours: (text: string) => void;
  onChangePrnMinHours: (text: string) => void;
  onChangePrnMaxPerDay: (text: string) => void;
  onChangePrnCondition: (text: string) => void;
}

/** How the course repeats. */
export function ScheduleModeStep(props: ScheduleModeStepProps) {
  const { scheduleMode, onSelectScheduleMode } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.lg }}>
      <View style={{ gap: spacing.md }}>
        <ChoiceChips
          options={SCHEDULE_MODES.map((mode) => ({ value: mode, label: t(`wizard.scheduleModes.${mode}`) }))}
          isSelected={(mode) => mode === scheduleMode}
          onSelect={onSelectScheduleMode}
          testID="wizard-schedule-modes"
        />
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t(`wizard.scheduleDescriptions.${scheduleMode}`)}
        </Text>
      </View>
      <ModeFields {...props} />
    </View>
  );
}

function ModeFields({
  scheduleMode,
  daysOfWeek,
  intervalDays,
  intervalHours,
  prnMinHours,
  prnMaxPerDay,
  prnCondition,
  onToggleWeekday,
  onSetDaysOfWeek,
  onChangeIntervalDays,
  onChangeIntervalHours,
  onChangePrnMinHours,
  onChangePrnMaxPerDay,
  onChangePrnCondition,
}: ScheduleModeStepProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const labelOfDays = (days: (typeof DAY_INTERVALS)[number]) => {
    if (days === '2') return t('courseDetail.edit.intervalPresetEveryOtherDay');
    if (days === '7') return t('courseDetail.edit.intervalPresetWeekly');
    return t('wizard.schedule.everyNDaysChip', { count: Number(days) });
  };
  switch (scheduleMode) {
    case 'WEEKDAYS':
      return (
        <WeekdayChoice
          daysOfWeek={daysOfWeek}
          onToggleWeekday={onToggleWeekday}
          onSetDaysOfWeek={onSetDaysOfWeek}
        />
      );
    case 'EVERY_N_DAYS':
      return (
        <View style={{ gap: spacing.md }}>
          <ChoiceChips
            options={DAY_INTERVALS.map((days) => ({ value: days, label: labelOfDays(days) }))}
            isSelected={(days) => days === intervalDays}
            onSelect={onChangeIntervalDays}
          />
          <FigureField
            label={t('wizard.schedule.intervalDaysLabel')}
            value={intervalDays}
            rule={FIGURE_RULES.intervalDays}
            onChangeText={onChangeIntervalDays}
            testID="wizard-interval-days"
          />
        </View>
      );
    case 'EVERY_N_HOURS':
      return (
        <View style={{ gap: spacing.md }}>
          <ChoiceChips
            options={HOUR_INTERVALS.map((hours) => ({
              value: hours,
              label: t('wizard.schedule.everyNHoursChip', { hours }),
            }))}
            isSelected={(hours) => hours === intervalHours}
            onSelect={onChangeIntervalHours}
          />
          <FigureField
            label={t('courseDetail.edit.intervalHoursLabel')}
            value={intervalHours}
            rule={FIGURE_RULES.intervalHours}
            advice={hoursAdvice(intervalHours, 'wizard.errors.useDays', locale)}
            onChangeText={onChangeIntervalHours}
            testID="wizard-interval-hours"
          />
        </View>
      );
    case 'PRN':
      return (
        <View style={{ gap: spacing.md }}>
          <FieldPair>
            <FigureField
              label={t('courseAdvanced.prn.minIntervalLabel')}
              value={prnMinHours}
              rule={FIGURE_RULES.prnMinHours}
              onChangeText={onChangePrnMinHours}
              testID="wizard-prn-min-hours"
            />
            <FigureField
              label={t('courseAdvanced.prn.maxPerDayLabel')}
              value={prnMaxPerDay}
              rule={FIGURE_RULES.prnMaxPerDay}
              onChangeText={onChangePrnMaxPerDay}
              testID="wizard-prn-max-per-day"
            />
          </FieldPair>
          <TextInputField
            label={t('wizard.schedule.prnConditionLabel')}
            value={prnCondition}
            onChangeText={onChangePrnCondition}
            testID="wizard-prn-condition"
          />
        </View>
      );
    default:
      return null;
  }
}
