import { roundToDecimals } from '@/core/numbers';
import { getUnitDoseConfigForForm } from '@/domain/doseRules';
import type { TitrationStep } from '@/domain/records/course';
import type { DosageUnit } from '@/domain/records/enumerations';
import type { WizardForm } from './wizardForm';

const STAGE_DAYS = 7;
/** An eighth of a tablet has three. */
export const DOSE_DECIMALS = 3;

/** A week of the course's own dose, then one with a step more. */
export function risingStages({
  form,
  doseUnit,
  doseAmount,
}: Pick<WizardForm, 'form' | 'doseUnit' | 'doseAmount'>): TitrationStep[] {
  const { step } = getUnitDoseConfigForForm(form, doseUnit);
  return [doseAmount, roundToDecimals(doseAmount + step, DOSE_DECIMALS)].map((dose) => ({
    doseAmount: dose,
    durationValue: STAGE_DAYS,
    isCycles: false,
  }));
}

/** The stages are doses in the course's unit, so they begin anew with another: half a tablet is not half a milligram. */
export function withStagesInUnit(form: WizardForm, formerUnit: DosageUnit): WizardForm {
  return form.doseUnit === formerUnit ? form : { ...form, titrationSteps: risingStages(form) };
}
