import { isSameMedicine } from './sameMedicine';
import type { WizardForm } from './wizardForm';

/*
 * What a medicine has filled in goes with it when another one takes its place: a heart pill must not pause for a week
 * each month because the contraceptive was chosen before it, nor bear the barcode of a box that was scanned by mistake.
 * What the user has changed since is his own, and stays.
 */

/** Of what belongs together nothing goes while a part of it is the user's: 7.5 ml must not become 7.5 tablets. */
function valuesOf(form: Partial<WizardForm>): Partial<WizardForm>[] {
  const { doseUnit, doseAmount, doseText, titrationSteps } = form;
  const { takeDays, pauseDays, repeatCount, durationPreset, isDurationChosen } = form;
  const { cabinetGtin, cabinetBatch, cabinetStrength, cabinetComposition, cabinetInn } = form;
  const { cabinetManufacturer, cabinetPhotoUrl } = form;
  return [
    { cabinetMedicineId: form.cabinetMedicineId },
    { autoAddToCabinet: form.autoAddToCabinet },
    { memberId: form.memberId, courseVisibility: form.courseVisibility },
    { form: form.form, doseUnit, doseAmount, doseText, titrationSteps },
    { mealRelation: form.mealRelation },
    { scheduleMode: form.scheduleMode },
    { takeDays, pauseDays, repeatCount },
    { timesText: form.timesText },
    { durationPreset, isDurationChosen },
    { remainingUnits: form.remainingUnits },
    { packSize: form.packSize },
    { cabinetExpiryIso: form.cabinetExpiryIso },
    { cabinetGtin, cabinetBatch, cabinetStrength, cabinetComposition, cabinetInn },
    { cabinetManufacturer, cabinetPhotoUrl },
  ];
}

/** Remembers what a medicine has filled in, and what stood there without it. */
export function withFilledIn(form: WizardForm, former: WizardForm): WizardForm {
  const [filled, replaced]: Partial<WizardForm>[] = [form, former].map((values) =>
    Object.assign({}, ...valuesOf(values)),
  );
  return { ...form, filledIn: { name: form.name, filled, replaced } };
}

export function withoutFilledIn(form: WizardForm): WizardForm {
  if (!form.filledIn) return form;
  const { filled, replaced } = form.filledIn;
  const isUntouched = (part: number) => {
    const [now, then] = [form, filled].map((values) => JSON.stringify(valuesOf(values)[part]));
    return now === then;
  };
  const untouched = valuesOf(replaced).filter((_, part) => isUntouched(part));
  return Object.assign({ ...form, filledIn: null }, ...untouched);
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
