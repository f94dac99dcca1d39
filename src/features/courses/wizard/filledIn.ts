import { isSameMedicine } from './sameMedicine';
import { withoutUnusedStages } from './titrationStages';
import type { WizardForm } from './wizardForm';

/*
 * What a medicine has filled in goes with it when another one takes its place: a heart pill must not pause for a week
 * each month because the contraceptive was chosen before it, nor bear the barcode of a box that was scanned by mistake.
 * What the user has changed since is his own, and stays; so does what the first step said as the wizard opened: for whom
 * the course is, and who sees it.
 */

/** Of what belongs together nothing goes while a part of it is the user's: 7.5 ml must not become 7.5 tablets. */
const TOGETHER = [
  ['cabinetMedicineId'],
  ['autoAddToCabinet'],
  ['memberId'],
  ['courseVisibility'],
  ['form', 'doseUnit', 'doseAmount', 'doseText', 'titrationSteps'],
  ['mealRelation'],
  ['scheduleMode'],
  ['takeDays', 'pauseDays', 'repeatCount'],
  ['timesText'],
  ['durationPreset', 'isDurationChosen'],
  ['remainingUnits'],
  ['packSize'],
  ['cabinetExpiryIso'],
  ['cabinetGtin', 'cabinetBatch', 'cabinetStrength', 'cabinetComposition', 'cabinetInn'],
  ['cabinetManufacturer', 'cabinetPhotoUrl'],
] satisfies (keyof WizardForm)[][];

function pick(form: Partial<WizardForm>, keys: readonly (keyof WizardForm)[]): Partial<WizardForm> {
  return Object.fromEntries(keys.map((key) => [key, form[key]]));
}

/** Remembers what a medicine has filled in, and what stood there without it. */
export function withFilledIn(form: WizardForm, former: WizardForm): WizardForm {
  const [filled, replaced] = [form, former].map((values) => pick(values, TOGETHER.flat()));
  return { ...form, filledIn: { name: form.name, filled, replaced } };
}

export function withoutFilledIn(entered: WizardForm): WizardForm {
  const form = withoutUnusedStages(entered);
  if (!form.filledIn) return form;
  const { filled, replaced } = form.filledIn;
  const untouched = TOGETHER.filter(
    (keys) => JSON.stringify(pick(form, keys)) === JSON.stringify(pick(filled, keys)),
  );
  return { ...form, filledIn: null, ...pick(replaced, untouched.flat()) };
}

/**
 * Gives the form without what belongs to a medicine that it no longer names, the link to it included. While the name is
 * being typed this is only looked at: a slip that is corrected brings everything back.
 */
export function asNamed(form: WizardForm): WizardForm {
  const { filledIn, name } = form;
  // A box of which only the barcode was read is named by the user.
  if (!filledIn?.name || !name.trim()) return form;
  const former = { name: filledIn.name, strength: filledIn.filled.cabinetStrength ?? '' };
  return isSameMedicine({ name, strength: '' }, former) ? form : withoutFilledIn(form);
}
