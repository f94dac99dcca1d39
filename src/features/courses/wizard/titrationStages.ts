import { raiseDose } from '@/components/intake/doseSteps';
import { getUnitDoseConfigForForm, type UnitDoseConfig } from '@/domain/intakes/doseRules';
import type { WizardForm, WizardStage } from './wizardForm';

export const STAGE_DAYS = 7;

/** A week, whose dose follows from the one before it. */
export function newStage(doseAmount: number): WizardStage {
  return { doseAmount, durationValue: STAGE_DAYS, isCycles: false };
}

export function firstStages(doseAmount: number): WizardStage[] {
  return [newStage(doseAmount), newStage(doseAmount)];
}

/** A step more, unless that would more than double it: 2.5 mg are not followed by 27.5. */
function nextStageDose(dose: number, config: UnitDoseConfig): number {
  return config.step <= dose ? raiseDose(dose, config) : dose;
}

/**
 * Gives the stages whose dose the user has not set the dose that follows from his: the first is the course's own, each
 * later one goes on from the one before it. Stages override the course's dose, so none may be left from another.
 */
export function withFollowingStages(form: WizardForm): WizardForm {
  const [first, ...later] = form.titrationSteps;
  const own = first.isDoseChosen ? first : { ...first, doseAmount: form.doseAmount };
  return withStages(form, [own, ...later]);
}

/** Takes over edited stages. The first has its dose by now, also where one before it was deleted. */
export function withStages(form: WizardForm, edited: readonly WizardStage[]): WizardForm {
  const config = getUnitDoseConfigForForm(form.form, form.doseUnit);
  const titrationSteps: WizardStage[] = [];
  for (const stage of edited) {
    const before = titrationSteps.at(-1);
    const follows = before && !stage.isDoseChosen;
    titrationSteps.push(follows ? { ...stage, doseAmount: nextStageDose(before.doseAmount, config) } : stage);
  }
  return { ...form, titrationSteps };
}

/** The dose of the next stage stays, though it followed from the one that goes: 25, 50 and 75 mg become 25 and 75. */
export function withoutStage(stages: readonly WizardStage[], index: number): WizardStage[] {
  const next = index > 0 ? index + 1 : null;
  return stages
    .map((stage, at) => (at === next ? { ...stage, isDoseChosen: true } : stage))
    .filter((_, at) => at !== index);
}

/** The stages are doses in the course's unit, so they begin anew with another: half a tablet is not half a milligram. */
export function withStagesInUnit(form: WizardForm, formerUnit: WizardForm['doseUnit']): WizardForm {
  return withFollowingStages(
    form.doseUnit === formerUnit ? form : { ...form, titrationSteps: firstStages(form.doseAmount) },
  );
}
