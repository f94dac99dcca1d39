import { readTypedNumber } from '@/core/numbers';
import { type TextOptions, tCore } from '@/core/texts';
import { convertDose, getAllowedUnitsForForm } from '@/domain/intakes/doseRules';
import {
  doseRule,
  FIGURE_RULES,
  figureFault,
  hasGroupedThousands,
  readFigure,
  withAdvice,
} from '@/domain/intakes/typedFigures';
import { formatDoseLabel } from '@/domain/records/labels';
import { durationPresetOf, stagesOf } from './formFigures';
import { STEP_KEYS, type StepKey, type WizardForm } from './wizardForm';

type TypedDose = Pick<WizardForm, 'form' | 'doseUnit' | 'doseText'>;

const inCabinet = (lng?: string): TextOptions<'cabinet'> => ({ ns: 'cabinet', lng });

/** Says what keeps the step from being left, if anything does. */
export function checkStep(stepKey: StepKey, form: WizardForm, lng?: string): string | null {
  if (stepKey === 'med' && !form.name.trim()) {
    return tCore('wizard.errors.enterOrSelectMedicine', inCabinet(lng));
  }
  if (stepKey === 'schedule' && form.scheduleMode === 'WEEKDAYS' && form.daysOfWeek.length === 0) {
    return tCore('wizard.errors.selectWeekday', inCabinet(lng));
  }
  return checkFigures(stepKey, form, lng);
}

/** Says what is wrong with a figure that the step asks for. One that the course does not use is not asked for. */
export function checkFigures(stepKey: StepKey, form: WizardForm, lng?: string): string | null {
  const { days, stock, packSize } = FIGURE_RULES;
  switch (stepKey) {
    case 'schedule':
      return checkInterval(form, lng);
    case 'dose':
      return checkDose(form, lng);
    case 'titration': {
      const faults = stagesOf(form).map(({ doseText = null }) => checkDose({ ...form, doseText }, lng));
      return faults.find(Boolean) ?? null;
    }
    case 'duration':
      return durationPresetOf(form) === 'custom' && readFigure(form.customDurationDays, days) === null
        ? tCore('wizard.errors.invalidDuration', inCabinet(lng))
        : null;
    case 'cycle':
      if (form.scheduleMode !== 'COURSE') return null;
      return figureFault(form.takeDays, days, lng) ?? figureFault(form.pauseDays, days, lng);
    case 'stock':
      if (form.cabinetMedicineId) return null;
      return figureFault(form.remainingUnits, stock, lng) ?? figureFault(form.packSize, packSize, lng);
    default:
      return null;
  }
}

function checkDose(form: TypedDose, lng?: string): string | null {
  if (form.doseText === null) return null;
  return withAdvice(figureFault(form.doseText, doseRule(form.doseUnit), lng), doseAdvice(form, lng));
}

function checkInterval(form: WizardForm, lng?: string): string | null {
  const check = (name: 'intervalDays' | 'intervalHours' | 'prnMinHours' | 'prnMaxPerDay') =>
    figureFault(form[name], FIGURE_RULES[name], lng);
  switch (form.scheduleMode) {
    case 'EVERY_N_DAYS':
      return check('intervalDays');
    case 'EVERY_N_HOURS':
      return withAdvice(
        check('intervalHours'),
        hoursAdvice(form.intervalHours, 'wizard.errors.useDays', lng),
      );
    case 'PRN':
      return check('prnMinHours') ?? check('prnMaxPerDay');
    default:
      return null;
  }
}

/** Points from an interval of more hours than a day has to the schedule that counts days. */
export function hoursAdvice(
  hoursText: string,
  advice: 'wizard.errors.useDays' | 'courseDetail.edit.useDaysInNewCourse',
  lng?: string,
): string | null {
  if (!(readTypedNumber(hoursText) > FIGURE_RULES.intervalHours.max)) return null;
  return tCore(advice, {
    ...inCabinet(lng),
    mode: tCore('wizard.scheduleModes.EVERY_N_DAYS', inCabinet(lng)),
  });
}

/** Points to a unit in which a typed dose that is too small is a possible one: 0.25 mg are 250 mcg. */
export function doseAdvice({ form, doseUnit, doseText }: TypedDose, lng?: string): string | null {
  const amount = readTypedNumber(doseText ?? '');
  // One that is too large is more likely a slip than a matter of the unit.
  if (!(amount < doseRule(doseUnit).min) || hasGroupedThousands(doseText ?? '')) return null;
  for (const unit of getAllowedUnitsForForm(form)) {
    const dose = convertDose(amount, doseUnit, unit);
    if (dose !== null && readFigure(String(dose), doseRule(unit)) !== null) {
      return tCore('wizard.errors.useUnit', {
        ...inCabinet(lng),
        typed: formatDoseLabel(amount, doseUnit, lng),
        dose: formatDoseLabel(dose, unit, lng),
      });
    }
  }
  return null;
}

export interface FormFault {
  error: string;
  /** The form as it shows the step to mend. */
  form: WizardForm;
}

/** Finds what keeps the course from being created: the steps can be reached without passing their checks. */
export function findFault(form: WizardForm, lng?: string): FormFault | null {
  if (checkStep('med', form)) {
    // A linked medicine has no such step unless its details are changed.
    return {
      error: tCore('wizard.errors.enterMedicineName', inCabinet(lng)),
      form: { ...form, editLinkedMedDetails: true, stepKey: 'med' },
    };
  }
  return firstFault(STEP_KEYS, form, (stepKey) => checkStep(stepKey, form, lng));
}

/** Finds a figure that keeps the user from jumping to a step: one of the step he is on, or of one that he would pass. */
export function findFaultOnTheWay(form: WizardForm, target: StepKey, lng?: string): FormFault | null {
  const passed = STEP_KEYS.slice(STEP_KEYS.indexOf(form.stepKey), STEP_KEYS.indexOf(target));
  return firstFault([form.stepKey, ...passed], form, (stepKey) => checkFigures(stepKey, form, lng));
}

function firstFault(
  stepKeys: readonly StepKey[],
  form: WizardForm,
  check: (stepKey: StepKey) => string | null,
): FormFault | null {
  for (const stepKey of stepKeys) {
    const error = check(stepKey);
    if (error) return { error, form: { ...form, stepKey } };
  }
  return null;
}
