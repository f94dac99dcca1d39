import { readTypedNumber } from '@/core/numbers';
import { getExclusiveOwnerId } from '@/domain/cabinet/ownership';
import { stockUnitOfCourse } from '@/domain/cabinet/stockUnit';
import { getAllowedUnitsForForm, getUnitDoseConfigForForm } from '@/domain/intakes/doseRules';
import { getEffectiveMemberVisibility, isDependentMember } from '@/domain/members/access';
import {
  courseUnitsOf,
  durationDaysOf,
  durationPresetOf,
  endDateOf,
  suggestMedicines,
  usableMedicines,
} from './formFigures';
import { computeHourlyPreview } from './hourlyPreview';
import { parseTimes } from './intakeTimes';
import { findNamesake, isUsedUp } from './namesake';
import { supportsTitration } from './scheduleModes';
import { formatWizardScheduleSummary } from './scheduleSummary';
import { checkFigures } from './stepChecks';
import { findMedicine, isPrivateCourse, selectedMemberOf, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

/** Works out everything that the wizard shows beside what was entered. */
export function deriveWizardValues(form: WizardForm, family: WizardFamily, lng: string) {
  const selectedMember = selectedMemberOf(form, family);
  const chosenCabinet = findMedicine(family, form.cabinetMedicineId);
  const lockedOwnerId = chosenCabinet?.exclusiveToOwner ? getExclusiveOwnerId(chosenCabinet) : null;
  const namesake = chosenCabinet ? undefined : findNamesake(form, family);
  const drawnOn = chosenCabinet ?? namesake;
  const activeCabinetItems = usableMedicines(form.memberId, family);
  const parsedTimes = parseTimes(form.timesText);
  const hourlyPreview = checkFigures('schedule', form)
    ? []
    : computeHourlyPreview(parsedTimes[0], readTypedNumber(form.intervalHours));
  const effectiveDurationDays = durationDaysOf(form);
  return {
    selectedMember,
    isSelectedDependent: selectedMember !== undefined && isDependentMember(selectedMember),
    isSelectedSelf: selectedMember !== undefined && selectedMember.id === family.viewer?.id,
    selectedMemberProfileVis: selectedMember ? getEffectiveMemberVisibility(selectedMember) : 'FAMILY_VIEW',
    effectiveCoursePrivate: isPrivateCourse(form, family),
    chosenCabinet,
    /** Whose stock counts. A medicine of the typed name that is used up gets the stock that is entered. */
    linkedCabinet: namesake && isUsedUp(namesake) ? undefined : drawnOn,
    isStreamlinedFromCabinet: chosenCabinet !== undefined && !form.editLinkedMedDetails,
    lockedOwnerMember: family.activeMembers.find(({ id }) => id === lockedOwnerId),
    activeCabinetItems,
    matchingCabinetSuggestions: chosenCabinet ? [] : suggestMedicines(form.name, activeCabinetItems),
    allowedUnits: getAllowedUnitsForForm(form.form),
    unitDoseCfg: getUnitDoseConfigForForm(form.form, form.doseUnit),
    stockUnit: stockUnitOfCourse(form, drawnOn),
    titrationSupported: supportsTitration(form.scheduleMode),
    parsedTimes,
    hourlyPreview,
    durationPreset: durationPresetOf(form),
    effectiveDurationDays,
    calculatedEndDateIso: endDateOf(form),
    estimatedCourseUnits: courseUnitsOf(form, drawnOn),
    scheduleSummaryText: formatWizardScheduleSummary({
      ...form,
      parsedTimes,
      hourlyPreview,
      hasEnd: effectiveDurationDays !== null,
      lng,
    }),
  } as const;
}
