import { addDays } from '@/core/dates';
import { readTypedNumber } from '@/core/numbers';
import { canMemberUseCabinetMedicine } from '@/domain/cabinet/ownership';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { resolveUnitsPerIntake } from '@/domain/intakes/doseRules';
import { FIGURE_RULES, readFigure } from '@/domain/intakes/typedFigures';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { estimateCourseUnits } from './courseUnits';
import { distinctTimes, parseTimes } from './intakeTimes';
import { supportsTitration } from './scheduleModes';
import type { WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

const MOST_SUGGESTIONS = 3;
const SHORTEST_QUERY = 2;

/** Gives the medicines that the viewer may see and the chosen member may take from. */
export function usableMedicines(
  memberId: string,
  { viewer, cabinetMedicines }: WizardFamily,
): CabinetMedicine[] {
  return cabinetMedicines.filter(
    (medicine) =>
      !medicine.isArchived &&
      canViewerSeeCabinetMedicine(viewer, medicine) &&
      canMemberUseCabinetMedicine(medicine, memberId),
  );
}

/** Finds what may be the same medicine under the typed name, so that it is not put into the cabinet twice. */
export function suggestMedicines(
  typedName: string,
  medicines: readonly CabinetMedicine[],
): CabinetMedicine[] {
  const query = plainText(typedName);
  if (query.length < SHORTEST_QUERY) return [];
  return medicines
    .filter((medicine) => {
      const name = plainText(medicine.name);
      const strength = plainText(medicine.strengthText);
      return [name, strength && `${name} ${strength}`].some(
        (text) => text && (text.includes(query) || query.includes(text)),
      );
    })
    .slice(0, MOST_SUGGESTIONS);
}

/**
 * The length of the course in days; null without an end, and while the typed one is none. A course of so many cycles
 * ends with the last taking day at the latest. While nobody has chosen a length, the last stage is taken in full.
 */
export function durationDaysOf(form: WizardForm): number | null {
  const { durationPreset, scheduleMode, repeatCount } = form;
  const daysOf = (text: string) => readFigure(text, FIGURE_RULES.days);
  if (durationPreset === 'custom') return daysOf(form.customDurationDays);
  if (durationPreset !== 'forever') {
    return Math.max(Number(durationPreset), form.isDurationChosen ? 0 : daysOfStages(form));
  }
  const [take, pause] = [daysOf(form.takeDays), daysOf(form.pauseDays)];
  return scheduleMode === 'COURSE' && repeatCount && take && pause
    ? repeatCount * (take + pause) - pause
    : null;
}

function daysOfStages({ titrationEnabled, scheduleMode, titrationSteps }: WizardForm): number {
  if (!titrationEnabled || !supportsTitration(scheduleMode)) return 0;
  return titrationSteps.reduce((sum, { durationValue }) => sum + durationValue, 0);
}

export function endDateOf(form: WizardForm): string | null {
  const days = durationDaysOf(form);
  return days === null ? null : addDays(form.startDateIso, days - 1);
}

/** Units of stock that one intake uses. */
export function unitsPerIntakeOf(form: WizardForm, linked: CabinetMedicine | undefined): number {
  return resolveUnitsPerIntake({
    form: form.form,
    doseUnit: form.doseUnit,
    doseAmount: form.doseAmount,
    strengthText: linked?.strengthText || form.cabinetStrength,
    medicineName: form.name,
    packSize: linked?.packSize ?? readTypedNumber(form.packSize),
    cabinetDefaultUnit: linked && stockUnitOfMedicine(linked),
  });
}

/** Units of stock that the whole course uses. */
export function courseUnitsOf(form: WizardForm, linked: CabinetMedicine | undefined): number | null {
  const effectiveDurationDays = durationDaysOf(form);
  if (effectiveDurationDays === null) return null;
  return estimateCourseUnits({
    effectiveDurationDays,
    scheduleMode: form.scheduleMode,
    timesCount: distinctTimes(parseTimes(form.timesText)).length,
    unitsPerIntake:
      (unitsPerIntakeOf(form, linked) * meanDoseOf(form, effectiveDurationDays)) / form.doseAmount,
    daysOfWeekCount: form.daysOfWeek.length,
    intervalDays: form.intervalDays,
    intervalHours: form.intervalHours,
    takeDays: form.takeDays,
    pauseDays: form.pauseDays,
  });
}

/** Over so many days. Each stage has a dose of its own, and the last one holds on. */
function meanDoseOf(form: WizardForm, days: number): number {
  if (!form.titrationEnabled || !supportsTitration(form.scheduleMode)) return form.doseAmount;
  const cycleDays = form.scheduleMode === 'COURSE' ? Number(form.takeDays) + Number(form.pauseDays) : 1;
  let [sum, daysLeft, dose] = [0, days, form.doseAmount];
  for (const { doseAmount, durationValue, isCycles } of form.titrationSteps) {
    const stageDays = Math.min(daysLeft, durationValue * (isCycles ? cycleDays : 1));
    dose = doseAmount;
    sum += dose * stageDays;
    daysLeft -= stageDays;
  }
  return (sum + dose * daysLeft) / days;
}

function plainText(text: string | undefined): string {
  return text?.trim().toLowerCase() ?? '';
}
