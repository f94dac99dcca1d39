import { Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { UnitChips } from '@/components/forms/UnitChips';
import { useAppTranslation } from '@/core/useAppTranslation';
import { DoseSelector, TimePickerField, useTheme } from '@/design';
import type { UnitDoseConfig } from '@/domain/intakes/doseRules';
import { doseRule } from '@/domain/intakes/typedFigures';
import {
  type DosageUnit,
  MEAL_RELATIONS,
  type MealRelation,
  type MedicationForm,
} from '@/domain/records/enumerations';
import { getMealLabel, getUnitLabel } from '@/domain/records/labels';
import { TimeRows } from '../../fields/TimeRows';
import { writeTimes } from '../intakeTimes';
import type { ScheduleMode } from '../scheduleModes';
import { doseAdvice } from '../stepChecks';
import { TIME_PRESETS } from '../wizardChoices';

/** Offered one after another as times are added. */
const DAILY_TIMES = ['08:30', '14:00', '20:30', '22:00', '12:00'];
const TAKING_DAY_TIMES = ['09:00', '19:00', '14:00', '21:00'];

interface TimesAndDoseStepProps {
  scheduleMode: ScheduleMode;
  /** At least one. */
  parsedTimes: readonly string[];
  intervalDays: string;
  intervalHours: string;
  hourlyPreview: readonly string[];
  form: MedicationForm;
  allowedUnits: readonly DosageUnit[];
  doseUnit: DosageUnit;
  doseAmount: number;
  doseText: string | null;
  unitDoseCfg: UnitDoseConfig;
  mealRelation: MealRelation;
  onChangeTimesText: (timesText: string) => void;
  onSelectUnit: (unit: DosageUnit) => void;
  onChangeDoseAmount: (amount: number, typed: string | null) => void;
  onSelectMealRelation: (relation: MealRelation) => void;
}

export function TimesAndDoseStep(props: TimesAndDoseStepProps) {
  const { allowedUnits, doseUnit, doseAmount, doseText, unitDoseCfg, mealRelation } = props;
  const { onSelectUnit, onChangeDoseAmount, onSelectMealRelation } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { step, presets } = unitDoseCfg;
  return (
    <View style={{ gap: spacing.lg }}>
      <Times {...props} />
      <View style={{ gap: spacing.sm }}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('wizard.dose.singleDoseLabel')}
        </Text>
        {allowedUnits.length > 1 && (
          <UnitChips allowedUnits={allowedUnits} doseUnit={doseUnit} onSelectUnit={onSelectUnit} />
        )}
        <DoseSelector
          value={doseAmount}
          typed={doseText}
          unit={getUnitLabel(doseUnit, locale)}
          step={step}
          rule={doseRule(doseUnit)}
          advice={doseAdvice(props, locale)}
          presets={presets}
          onChange={onChangeDoseAmount}
        />
      </View>
      <ChoiceChips
        caption={t('wizard.dose.mealRelationLabel')}
        options={MEAL_RELATIONS.map((relation) => ({
          value: relation,
          label: getMealLabel(relation, locale),
        }))}
        isSelected={(relation) => relation === mealRelation}
        onSelect={onSelectMealRelation}
      />
    </View>
  );
}

function Times({
  scheduleMode,
  parsedTimes,
  intervalDays,
  intervalHours,
  hourlyPreview,
  onChangeTimesText,
}: TimesAndDoseStepProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const change = (times: readonly string[]) => onChangeTimesText(writeTimes(times));
  const rowsOffering = (offeredTimes: readonly string[]) => ({
    rows: parsedTimes.map((time) => ({ time })),
    nextRow: offeredTimes.map((time) => ({ time })).find(({ time }) => !parsedTimes.includes(time)),
    onChange: (rows: { time: string }[]) => change(rows.map(({ time }) => time)),
    testIDOf: (index: number) => `wizard-time-${index}`,
    addTestID: 'wizard-add-time',
  });
  switch (scheduleMode) {
    case 'PRN':
      return null;
    case 'EVERY_N_HOURS':
      return (
        <View style={{ gap: spacing.sm }}>
          <TimePickerField
            label={t('courseDetail.edit.firstIntakeTime')}
            value={parsedTimes[0]}
            onChange={(time) => change([time])}
            testID="wizard-time-0"
          />
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('wizard.dose.hourlyPreviewLine', {
              hours: intervalHours,
              preview: hourlyPreview.join(' · '),
            })}
          </Text>
        </View>
      );
    case 'EVERY_N_DAYS': {
      const days = intervalDays.trim();
      return (
        <TimeRows
          {...rowsOffering(TAKING_DAY_TIMES)}
          labelOf={(index) =>
            parsedTimes.length > 1
              ? t('wizard.dose.everyNDaysMultiTime', { index: index + 1, days })
              : t('wizard.dose.everyNDaysSingleTime', { days })
          }
          addLabel={t('wizard.dose.addTimeOnTakingDay')}
        />
      );
    }
    default:
      return (
        <View style={{ gap: spacing.md }}>
          <ChoiceChips
            // A preset gives its label anew at each read: with the language in the key, no label of the former stays.
            key={locale}
            options={TIME_PRESETS.map(({ times, label }) => ({ value: times, label }))}
            isSelected={(times) => times.length === parsedTimes.length}
            onSelect={change}
          />
          <TimeRows
            {...rowsOffering(DAILY_TIMES)}
            labelOf={(index) => t('courseDetail.edit.intakeIndex', { index: index + 1 })}
            addLabel={t('courseDetail.edit.addIntakeTime')}
          />
        </View>
      );
  }
}
