import { formatNumberLocalized, readTypedNumber } from '@/core/numbers';
import { canMemberUseCabinetMedicine } from '@/domain/cabinet/ownership';
import {
  convertDose,
  getDefaultUnitForForm,
  getUnitDoseConfigForForm,
  resolveOnFormChange,
} from '@/domain/intakes/doseRules';
import {
  doseRule,
  hasGroupedThousands,
  numberText,
  readFigure,
  readTypedFor,
} from '@/domain/intakes/typedFigures';
import type { DosageUnit, MedicationForm, RecordVisibility } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { firstTimeOr } from './intakeTimes';
import { mealValuesOf, withoutMedicine } from './medicineChoice';
import type { ScheduleMode } from './scheduleModes';
import { firstStages, withFollowingStages } from './titrationStages';
import {
  findHiddenNamesake,
  findMedicine,
  isPrivateCourse,
  usualVisibility,
  type WizardFamily,
} from './wizardFamily';
import type { DurationPreset, WizardForm, WizardStage } from './wizardForm';

/*
 * Choices that change more of the form than the value chosen. Whatever they leave alone shows again when the user comes
 * back to it.
 */

/**
 * The course's privacy starts anew with its member. Pressing the chosen member again leaves what was decided since. A
 * medicine that only its owner may take does not go along.
 */
export function withMember(form: WizardForm, member: FamilyMember, family: WizardFamily): WizardForm {
  if (member.id === form.memberId) return form;
  const linked = findMedicine(family, form.cabinetMedicineId);
  const medicine = linked && canMemberUseCabinetMedicine(linked, member.id) ? linked : undefined;
  const changed: WizardForm = {
    ...(linked && !medicine ? withoutMedicine(form) : form),
    memberId: member.id,
    courseVisibility: usualVisibility(family, medicine),
    shownMedicineId: null,
  };
  return withPromise(changed, isPrivateCourse(changed, family) ? 'PRIVATE' : 'SHARED');
}

export function withVisibility(
  form: WizardForm,
  courseVisibility: RecordVisibility,
  family: WizardFamily,
): WizardForm {
  const shown = courseVisibility === 'SHARED' ? findHiddenNamesake(form, family) : undefined;
  return withPromise({ ...form, shownMedicineId: shown?.id ?? null }, courseVisibility);
}

/** What the first step says holds for the next medicine too, though the one that is there may have brought the same. */
function withPromise(form: WizardForm, courseVisibility: RecordVisibility): WizardForm {
  const { filledIn } = form;
  const replaced = { ...filledIn?.replaced, courseVisibility };
  return { ...form, courseVisibility, filledIn: filledIn && { ...filledIn, replaced } };
}

/** Pressing the chosen form again leaves the dose and the stock that were entered since. */
export function withMedicationForm(form: WizardForm, medicationForm: MedicationForm): WizardForm {
  if (medicationForm === form.form) return form;
  const { unit, amount, packSize } = resolveOnFormChange(medicationForm);
  return withFollowingStages({
    ...form,
    ...mealValuesOf(medicationForm),
    form: medicationForm,
    doseUnit: unit,
    doseAmount: amount,
    doseText: null,
    titrationSteps: firstStages(amount),
    ...(form.cabinetMedicineId === null && {
      packSize: String(packSize),
      remainingUnits: String(packSize),
    }),
  });
}

export function withDose(form: WizardForm, doseAmount: number, doseText: string | null): WizardForm {
  return withFollowingStages({ ...form, doseAmount, doseText });
}

/**
 * Takes the dose into another unit.
 *
 * 1. One that the user entered is converted exactly, and a typed one stands as it is where the units have no ratio.
 *    If it is then no possible dose, its field says so.
 * 2. Any other is converted where that gives a possible dose, and else is the new unit's usual one.
 * 3. The stages keep their lengths. Those that the user has set are converted like that, but see `keptApart`; those that
 *    cannot be, and were not typed, follow the dose again.
 */
export function withDoseUnit(form: WizardForm, doseUnit: DosageUnit): WizardForm {
  if (doseUnit === form.doseUnit) return form;
  const rule = doseRule(doseUnit);
  const inUnit = (amount: number) => {
    const converted = convertDose(amount, form.doseUnit, doseUnit);
    return converted === null ? null : readFigure(String(converted), rule);
  };
  const isUsual = form.doseAmount === getUnitDoseConfigForForm(form.form, form.doseUnit).defaultAmount;
  const hasRatio = convertDose(1, form.doseUnit, doseUnit) !== null;
  const textInUnit = ({ doseText = null, doseAmount }: WizardStage | WizardForm, isEntered: boolean) => {
    const entered = doseText ?? (hasRatio && isEntered ? numberText(doseAmount) : null);
    return entered && typedInUnit(entered, form.doseUnit, doseUnit);
  };
  const doseText = textInUnit(form, !isUsual);
  const doseAmount =
    (doseText === null ? inUnit(form.doseAmount) : readFigure(doseText, rule)) ??
    getUnitDoseConfigForForm(form.form, doseUnit).defaultAmount;
  const titrationSteps = form.titrationSteps.map((stage) => {
    const text = textInUnit(stage, stage.isDoseChosen === true);
    const chosen = text && !hasRatio ? keptApart(text, form, doseUnit) : text;
    const isDoseChosen = chosen !== null;
    return {
      ...stage,
      doseAmount: readFigure(chosen ?? '', rule) ?? doseAmount,
      doseText: chosen,
      isDoseChosen,
    };
  });
  return withDose({ ...form, doseUnit, titrationSteps }, doseAmount, doseText);
}

function typedInUnit(text: string, from: DosageUnit, to: DosageUnit): string {
  const converted = convertDose(readTypedFor(doseRule(from), text), from, to);
  return converted && !hasGroupedThousands(text) ? formatNumberLocalized(converted, 6) : text;
}

/**
 * Nobody sees the stages while he chooses the unit, so 16 mg must not become 16 tablets there. The number gets the unit
 * that it was typed for, which no field takes, until it is corrected or that unit is back. In the form's usual unit, the
 * number may have been typed first.
 */
function keptApart(text: string, { form, doseUnit }: WizardForm, to: DosageUnit): string {
  const [former, back] = [doseUnit, to].map((unit) => ` ${getUnitLabel(unit)}`);
  if (text.endsWith(back)) return text.slice(0, -back.length);
  return doseUnit !== getDefaultUnitForForm(form) && readTypedNumber(text) > 0 ? text + former : text;
}

export function withTitration(form: WizardForm, titrationEnabled: boolean): WizardForm {
  return withFollowingStages({ ...form, titrationEnabled });
}

export function withDuration(form: WizardForm, durationPreset: DurationPreset): WizardForm {
  return { ...form, durationPreset, isDurationChosen: true };
}

/** Pressing the chosen schedule again leaves the times and the length that were entered since. */
export function withScheduleMode(form: WizardForm, scheduleMode: ScheduleMode): WizardForm {
  if (scheduleMode === form.scheduleMode) return form;
  // A length that "as needed" had set aside counts again. Without that, a draft would take its month for nobody's choice.
  const isDurationChosen = form.isDurationChosen || form.durationPreset !== 'forever';
  const changed = { ...form, scheduleMode, isDurationChosen };
  switch (scheduleMode) {
    case 'PRN':
      return { ...changed, isDurationChosen: form.isDurationChosen && form.durationPreset === 'forever' };
    case 'EVERY_N_DAYS':
      return { ...changed, timesText: firstTimeOr(form.timesText, '09:00') };
    default:
      return changed;
  }
}

export function withWeekdayToggled(form: WizardForm, day: number): WizardForm {
  const { daysOfWeek } = form;
  return {
    ...form,
    daysOfWeek: daysOfWeek.includes(day)
      ? daysOfWeek.filter((other) => other !== day)
      : [...daysOfWeek, day].sort((a, b) => a - b),
  };
}
