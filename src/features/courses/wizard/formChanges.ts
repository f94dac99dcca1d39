import { roundToDecimals } from '@/core/numbers';
import { isDependentMember } from '@/domain/access';
import { canMemberUseCabinetMedicine } from '@/domain/cabinet/ownership';
import { getUnitDoseConfig, resolveDoseOnUnitChange, resolveOnFormChange } from '@/domain/doseRules';
import type { DosageUnit, MedicationForm } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { firstTimeOr } from './intakeTimes';
import { mealValuesOf, withoutMedicine } from './medicineChoice';
import type { ScheduleMode } from './scheduleModes';
import { DOSE_DECIMALS, risingStages } from './titrationStages';
import { findMedicine, usualVisibility, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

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
  const isForOneself = member.id === family.viewer?.id && !isDependentMember(member);
  return {
    ...(linked && !medicine ? withoutMedicine(form) : form),
    memberId: member.id,
    courseVisibility: isForOneself ? usualVisibility(family, medicine) : 'SHARED',
  };
}

export function withMedicationForm(form: WizardForm, medicationForm: MedicationForm): WizardForm {
  const { unit, amount, packSize } = resolveOnFormChange(medicationForm);
  const dose = { form: medicationForm, doseUnit: unit, doseAmount: amount };
  return {
    ...form,
    ...mealValuesOf(medicationForm),
    ...dose,
    titrationSteps: risingStages(dose),
    ...(form.cabinetMedicineId === null && {
      packSize: String(packSize),
      remainingUnits: String(packSize),
    }),
  };
}

/** The stages keep their lengths, and rise from the converted dose by the new unit's step. */
export function withDoseUnit(form: WizardForm, doseUnit: DosageUnit): WizardForm {
  if (doseUnit === form.doseUnit) return form;
  const doseAmount = resolveDoseOnUnitChange(form.doseAmount, form.doseUnit, doseUnit);
  const { step } = getUnitDoseConfig(doseUnit);
  return {
    ...form,
    doseUnit,
    doseAmount,
    titrationSteps: form.titrationSteps.map((stage, index) => ({
      ...stage,
      doseAmount: roundToDecimals(doseAmount + index * step, DOSE_DECIMALS),
    })),
  };
}

export function withScheduleMode(form: WizardForm, scheduleMode: ScheduleMode): WizardForm {
  const changed = { ...form, scheduleMode };
  switch (scheduleMode) {
    case 'PRN':
      return { ...changed, durationPreset: 'forever', titrationEnabled: false };
    case 'EVERY_N_DAYS':
      return { ...changed, titrationEnabled: false, timesText: firstTimeOr(form.timesText, '09:00') };
    case 'EVERY_N_HOURS':
      return { ...changed, titrationEnabled: false };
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
