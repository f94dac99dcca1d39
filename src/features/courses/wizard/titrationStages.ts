import { raiseDose } from '@/components/intake/doseSteps';
import { getUnitDoseConfigForForm, type UnitDoseConfig } from '@/domain/intakes/doseRules';
import { supportsTitration } from './scheduleModes';
import type { WizardForm, WizardStage } from './wizardForm';

export const STAGE_DAYS = 7;

export function newStage(doseAmount: number): WizardStage {
  return { doseAmount, durationValue: STAGE_DAYS, isCycles: false };
}

export function firstStages(doseAmount: number): WizardStage[] {
  return [newStage(doseAmount), newStage(doseAmount)];
}

/** A step more, unless that would more than double it: 2.5 mg are not followed by 27.5. */
export function nextStageDose(dose: number, config: UnitDoseConfig): number {
  return config.step <= dose ? raiseDose(dose, config) : dose;
}

/**
 * Gives the stages whose dose the user has not set the dose that follows from his: the first is the course's own, each
 * later one goes on from the one before it. Stages override the course's dose, so none may be left from another.
 */
export function withFollowingStages(form: WizardForm): WizardForm {
  const [first, ...later] = form.titrationSteps;
  const own = first.isDoseChosen ? first : { ...first, doseAmount: form.doseAmount };
  const config = getUnitDoseConfigForForm(form.form, form.doseUnit);
  return { ...withoutUnusedStages(form), titrationSteps: followingFrom(1, [own, ...later], config) };
}

/** A schedule without stages keeps them for the way back, but not for another dose or medicine. */
export function withoutUnusedStages(form: WizardForm): WizardForm {
  return supportsTitration(form.scheduleMode) ? form : { ...form, titrationEnabled: false };
}

/** Sets the dose of one stage; the later ones follow it. */
export function withStageDose(
  stages: readonly WizardStage[],
  index: number,
  dose: Pick<WizardStage, 'doseAmount' | 'doseText'>,
  config: UnitDoseConfig,
): WizardStage[] {
  const changed = stages.map((stage, at) =>
    at === index ? { ...stage, ...dose, isDoseChosen: true } : stage,
  );
  return followingFrom(index + 1, changed, config);
}

function followingFrom(start: number, stages: readonly WizardStage[], config: UnitDoseConfig): WizardStage[] {
  const following = stages.slice(0, start);
  for (const stage of stages.slice(start)) {
    const { doseAmount } = following[following.length - 1];
    following.push(stage.isDoseChosen ? stage : { ...stage, doseAmount: nextStageDose(doseAmount, config) });
  }
  return following;
}

/** The stages are doses in the course's unit, so they begin anew with another: half a tablet is not half a milligram. */
export function withStagesInUnit(form: WizardForm, formerUnit: WizardForm['doseUnit']): WizardForm {
  return withFollowingStages(
    form.doseUnit === formerUnit ? form : { ...form, titrationSteps: firstStages(form.doseAmount) },
  );
}
