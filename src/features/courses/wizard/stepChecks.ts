import { readTypedNumber } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import type { StepKey, WizardForm } from './wizardForm';

const LONGEST_COURSE_DAYS = 3650;

/** Gives the text that tells what keeps the step from being left, if anything does. */
export function checkStep(stepKey: StepKey, form: WizardForm): TextKey<'cabinet'> | null {
  switch (stepKey) {
    case 'med':
      return form.name.trim() ? null : 'wizard.errors.enterOrSelectMedicine';
    case 'schedule':
      return form.scheduleMode === 'WEEKDAYS' && form.daysOfWeek.length === 0
        ? 'wizard.errors.selectWeekday'
        : null;
    case 'duration':
      return form.durationPreset !== 'custom' || isPossibleDuration(form.customDurationDays)
        ? null
        : 'wizard.errors.invalidDuration';
    default:
      return null;
  }
}

export interface FormFault {
  error: TextKey<'cabinet'>;
  /** The form as it shows the step to mend. */
  form: WizardForm;
}

/** Finds what keeps the course from being created: the steps can be reached without passing their checks. */
export function findFault(form: WizardForm): FormFault | null {
  if (checkStep('med', form)) {
    // A linked medicine has no such step unless its details are changed.
    return {
      error: 'wizard.errors.enterMedicineName',
      form: { ...form, editLinkedMedDetails: true, stepKey: 'med' },
    };
  }
  for (const stepKey of ['schedule', 'duration'] as const) {
    const error = checkStep(stepKey, form);
    if (error) return { error, form: { ...form, stepKey } };
  }
  return null;
}

function isPossibleDuration(text: string): boolean {
  const days = readTypedNumber(text);
  return days >= 1 && days <= LONGEST_COURSE_DAYS;
}
