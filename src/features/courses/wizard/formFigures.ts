import { addDays } from '@/core/dates';
import { readTypedNumber } from '@/core/numbers';
import { searchableText } from '@/domain/cabinet/courseNames';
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
import type { DurationPreset, WizardForm, WizardStage } from './wizardForm';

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
  const query = searchableText(typedName);
  if (query.length < SHORTEST_QUERY) return [];
  return medicines
    .filter((medicine) => {
      const name = searchableText(medicine.name);
      const strength = searchableText(medicine.strengthText);
      return [name, strength && `${name} ${strength}`].some(
        (text) => text && (text.includes(query) || query.includes(text)),
      );
    })
    .slice(0, MOST_SUGGESTIONS);
}

/**
 * Gives the length that was chosen. While nobody has chosen one, the course goes on: a medicine for life that ended by
 * itself would leave the schedule, and its reminders stop, without a word. Only a dose that goes down ends with its last
 * stage, for which this is null.
 */
export function durationPresetOf(form: WizardForm): DurationPreset | null {
  const { durationPreset, isDurationChosen, scheduleMode } = form;
  if (isDurationChosen) return durationPreset;
  const stages = stagesOf(form);
  if (stages.some(({ doseAmount }) => doseAmount > stages[stages.length - 1].doseAmount)) return null;
  return scheduleMode === 'PRN' ? 'forever' : durationPreset;
}

/** The length of the course in days; null without an end, and while the typed one is none. */
export function durationDaysOf(form: WizardForm): number | null {
  const days = Math.min(daysOfPreset(form), daysOfCycles(form));
  return Number.isFinite(days) ? days : null;
}

function daysOfPreset(form: WizardForm): number {
  const preset = durationPresetOf(form);
  switch (preset) {
    case null:
      return daysOfStages(stagesOf(form));
    case 'custom':
      return readFigure(form.customDurationDays, FIGURE_RULES.days) ?? Number.NaN;
    case 'forever':
      return Number.POSITIVE_INFINITY;
    default:
      return Number(preset);
  }
}

/** A course of so many cycles ends with the last taking day. */
function daysOfCycles({ scheduleMode, repeatCount, takeDays, pauseDays }: WizardForm): number {
  const [take, pause] = [takeDays, pauseDays].map((text) => readFigure(text, FIGURE_RULES.days));
  return scheduleMode === 'COURSE' && repeatCount && take && pause
    ? repeatCount * (take + pause) - pause
    : Number.POSITIVE_INFINITY;
}

/** Empty where the dose stays the same. */
export function stagesOf({ titrationEnabled, scheduleMode, titrationSteps }: WizardForm): WizardStage[] {
  return titrationEnabled && supportsTitration(scheduleMode) ? titrationSteps : [];
}

/** The course's own dose. One that none of its stages has is never taken, and may only have been offered. */
export function ownDoseOf(form: WizardForm): number {
  const doses = stagesOf(form).map(({ doseAmount }) => doseAmount);
  return doses.length === 0 || doses.includes(form.doseAmount) ? form.doseAmount : doses[0];
}

function daysOfStages(stages: readonly WizardStage[]): number {
  return stages.reduce((days, { durationValue }) => days + durationValue, 0);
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
    doseAmount: ownDoseOf(form),
    strengthText: linked?.strengthText || form.cabinetStrength,
    medicineName: form.name,
    packSize: linked?.packSize ?? readTypedNumber(form.packSize),
    remainingUnits: linked?.remainingUnits ?? readTypedNumber(form.remainingUnits),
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
      (unitsPerIntakeOf(form, linked) * meanDoseOf(form, effectiveDurationDays)) / ownDoseOf(form),
    daysOfWeekCount: form.daysOfWeek.length,
    intervalDays: form.intervalDays,
    intervalHours: form.intervalHours,
    takeDays: form.takeDays,
    pauseDays: form.pauseDays,
  });
}

/** Over the taking days among so many. Each stage has a dose of its own, and the last one holds on. */
function meanDoseOf(form: WizardForm, days: number): number {
  const doses = stagesOf(form).flatMap(({ doseAmount, durationValue }) =>
    Array.from({ length: durationValue }, () => doseAmount),
  );
  if (doses.length === 0) return form.doseAmount;
  const take = form.scheduleMode === 'COURSE' ? Number(form.takeDays) : 1;
  const cycle = form.scheduleMode === 'COURSE' ? take + Number(form.pauseDays) : 1;
  let [sum, takingDays] = [0, 0];
  for (let day = 0; day < days; day++) {
    if (day % cycle >= take) continue;
    sum += doses[Math.min(day, doses.length - 1)];
    takingDays++;
  }
  return sum / takingDays;
}
