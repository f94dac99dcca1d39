import { supportsTitration } from './scheduleModes';
import type { StepKey, WizardForm } from './wizardForm';

export interface WizardStep {
  key: StepKey;
  /** Its texts are "wizard.steps." with this name and "Short" or "Title". */
  name: StepKey | 'dosePrn';
  optional: boolean;
}

const OPTIONAL_STEPS: readonly StepKey[] = ['cycle', 'titration', 'stock'];

/** A medicine that comes from the cabinet as it is needs no steps of its own. */
export function listWizardSteps(
  { scheduleMode, titrationEnabled }: Pick<WizardForm, 'scheduleMode' | 'titrationEnabled'>,
  isStreamlinedFromCabinet: boolean,
): WizardStep[] {
  const keys: (StepKey | false)[] = [
    'who',
    !isStreamlinedFromCabinet && 'med',
    !isStreamlinedFromCabinet && 'form',
    'schedule',
    'dose',
    'duration',
    scheduleMode === 'COURSE' && 'cycle',
    supportsTitration(scheduleMode) && titrationEnabled && 'titration',
    !isStreamlinedFromCabinet && 'stock',
    'review',
  ];
  return keys
    .filter((key) => key !== false)
    .map((key) => ({
      key,
      name: key === 'dose' && scheduleMode === 'PRN' ? 'dosePrn' : key,
      optional: OPTIONAL_STEPS.includes(key),
    }));
}

/** Gives the step so many places on, or the outermost one on that side. */
export function stepBeside(steps: readonly WizardStep[], key: StepKey, distance: number): StepKey {
  const index = steps.findIndex((step) => step.key === key) + distance;
  return steps[Math.min(steps.length - 1, Math.max(0, index))].key;
}

/** Goes past an optional step, which drops what the step is there for. */
export function skipStep(form: WizardForm, steps: readonly WizardStep[]): WizardForm {
  const next = { ...form, stepKey: stepBeside(steps, form.stepKey, 1) };
  switch (form.stepKey) {
    case 'cycle':
      return { ...next, scheduleMode: 'DAILY' };
    case 'titration':
      return { ...next, titrationEnabled: false };
    default:
      return next;
  }
}
