import { readTypedNumber } from '@/core/numbers';
import { unmistakableName } from '@/domain/cabinet/courseNames';
import { convertVolume, getStockUnit } from '@/domain/intakes/doseRules';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { CabinetMedicineInput, NewCourse } from '@/store/storeState';
import { endDateOf, ownDoseOf, stagesOf, unitsPerIntakeOf } from './formFigures';
import { parseTimes } from './intakeTimes';
import { buildWizardScheduleConfig } from './scheduleConfig';
import { isPrivateCourse, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

/** Makes the course that is stored. With a medicine of the cabinet, its stock is the course's. */
export function courseFromForm(
  form: WizardForm,
  family: WizardFamily,
  medicine: CabinetMedicine | undefined,
): NewCourse {
  // Of a medicine that was only typed nobody knows which strength is meant.
  const strengthText = form.cabinetStrength || (form.cabinetMedicineId ? medicine?.strengthText : undefined);
  return {
    memberId: form.memberId,
    name: unmistakableName({ name: form.name.trim(), strengthText }, family.cabinetMedicines),
    form: form.form,
    doseAmount: ownDoseOf(form),
    doseUnit: form.doseUnit,
    unitsPerIntake: unitsPerIntakeOf(form, medicine),
    mealRelation: form.mealRelation,
    schedule: buildWizardScheduleConfig({ ...form, parsedTimes: parseTimes(form.timesText) }),
    startDateIso: form.startDateIso,
    endDateIso: endDateOf(form),
    remainingUnits: medicine?.remainingUnits ?? readTypedNumber(form.remainingUnits),
    packSize: medicine?.packSize ?? readTypedNumber(form.packSize),
    dailyConsumption: null,
    status: 'ACTIVE',
    inShoppingList: false,
    replenishedToday: false,
    cabinetMedicineId: medicine?.id ?? null,
    overrideQuietHours: form.overrideQuietHours,
    visibility: isPrivateCourse(form, family) ? 'PRIVATE' : 'SHARED',
  };
}

/** Makes the cabinet's new medicine for the course, which belongs to whoever takes it. */
export function medicineFromForm(form: WizardForm, family: WizardFamily): CabinetMedicineInput {
  const isPrivate = isPrivateCourse(form, family);
  const composition = form.cabinetComposition.trim();
  return {
    name: form.name.trim(),
    form: form.form,
    ...usualDoseOf(form),
    remainingUnits: readTypedNumber(form.remainingUnits),
    packSize: readTypedNumber(form.packSize),
    expiryDateIso: form.cabinetExpiryIso.trim() || null,
    openedDateIso: null,
    shelfLifeAfterOpeningDays: null,
    gtin: form.cabinetGtin.trim() || null,
    batchNumber: form.cabinetBatch.trim() || null,
    photoUrl: form.cabinetPhotoUrl.trim() || null,
    strengthText: form.cabinetStrength.trim() || undefined,
    composition: composition || undefined,
    inn: form.cabinetInn.trim() || composition || undefined,
    manufacturer: form.cabinetManufacturer.trim() || undefined,
    storageCondition: form.cabinetStorage,
    ownerMemberIds: [form.memberId],
    visibility: isPrivate ? 'PRIVATE' : 'SHARED',
    privateOwnerMemberId: isPrivate ? form.memberId : null,
    inShoppingList: false,
    replenishedToday: false,
    isArchived: false,
  };
}

/**
 * The unit of a medicine's usual dose says what its stock is counted in, so a liquid's is given in that of the stock. Its
 * next course goes on from the last stage: 300 mg of clopidogrel are for the first day only.
 */
function usualDoseOf(entered: WizardForm) {
  const { form, doseUnit } = entered;
  const { doseAmount } = stagesOf(entered).at(-1) ?? entered;
  const stockUnit = getStockUnit(form, doseUnit);
  const volume = convertVolume(doseAmount, doseUnit, stockUnit);
  return volume === null
    ? { defaultDoseAmount: doseAmount, defaultDoseUnit: doseUnit }
    : { defaultDoseAmount: volume, defaultDoseUnit: stockUnit };
}
