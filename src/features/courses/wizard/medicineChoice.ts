import { formatNumberLocalized } from '@/core/numbers';
import { partedName, unmistakableName } from '@/domain/cabinet/courseNames';
import { getExclusiveOwnerId } from '@/domain/cabinet/ownership';
import { doStockUnitsAgree } from '@/domain/cabinet/stockUnit';
import {
  ensureCompatibleUnit,
  getDefaultUnitForForm,
  getUnitDoseConfigForForm,
} from '@/domain/intakes/doseRules';
import { isDependentMember } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { MedicationForm } from '@/domain/records/enumerations';
import { withFilledIn, withoutFilledIn } from './filledIn';
import { withStagesInUnit } from './titrationStages';
import { NON_ORAL_FORMS } from './wizardChoices';
import { isViewerInPrivateMode, selectedMemberOf, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

const WHOLE_PACK_TIME = '09:00';

/** What the form takes over from a medicine of the cabinet, whichever way it is chosen. */
export function valuesOfMedicine(medicine: CabinetMedicine, { cabinetMedicines }: WizardFamily) {
  const doseUnit = ensureCompatibleUnit(medicine.form, medicine.defaultDoseUnit);
  return {
    cabinetMedicineId: medicine.id,
    editLinkedMedDetails: false,
    name: unmistakableName(medicine, cabinetMedicines),
    form: medicine.form,
    doseUnit,
    doseAmount: medicine.defaultDoseAmount || getUnitDoseConfigForForm(medicine.form, doseUnit).defaultAmount,
    doseText: null,
    remainingUnits: formatNumberLocalized(medicine.remainingUnits),
    packSize: formatNumberLocalized(medicine.packSize),
    ...mealValuesOf(medicine.form),
  } satisfies Partial<WizardForm>;
}

/** An ointment or an injection has nothing to do with meals. */
export function mealValuesOf(form: MedicationForm): Pick<Partial<WizardForm>, 'mealRelation'> {
  return NON_ORAL_FORMS.includes(form) ? { mealRelation: 'ANYTIME' } : {};
}

/** Packs are taken one after another, without an end. */
export function wholePackValues({ packAccountingMode }: CabinetMedicine): Partial<WizardForm> {
  return packAccountingMode === 'WHOLE_PACKS'
    ? { timesText: WHOLE_PACK_TIME, durationPreset: 'forever', isDurationChosen: false }
    : {};
}

export function pauseAfterPack({ pauseDaysAfterPack }: CabinetMedicine): string {
  return String(pauseDaysAfterPack ?? 7);
}

/** Links the medicine and fills in all that it says about the course. */
export function withMedicine(
  entered: WizardForm,
  medicine: CabinetMedicine,
  family: WizardFamily,
): WizardForm {
  const form = withoutFilledIn(entered);
  const reservedFor = medicine.exclusiveToOwner ? getExclusiveOwnerId(medicine) : null;
  const linked = {
    ...form,
    ...valuesOfMedicine(medicine, family),
    ...wholePackValues(medicine),
    ...cycleOfPack(medicine),
    ...(reservedFor && { memberId: reservedFor }),
    courseVisibility: visibilityWith(medicine, form, family),
  };
  const filled = withFilledIn(withStagesInUnit(linked, form.doseUnit), form);
  const typed = entered.name === entered.filledIn?.name ? '' : entered.name;
  const [, added] = partedName(typed, medicine);
  return { ...filled, name: filled.name + added };
}

/** Takes the link away again. What it had filled in stays as long as the form names the same medicine. */
export function withoutMedicine(form: WizardForm): WizardForm {
  return { ...form, cabinetMedicineId: null, editLinkedMedDetails: false, autoAddToCabinet: true };
}

/** Tells whether the course can stay linked in another form: a syrup does not come out of the pack of tablets. */
export function fitsMedicine(medicationForm: MedicationForm, medicine: CabinetMedicine): boolean {
  const course = { form: medicationForm, doseUnit: getDefaultUnitForForm(medicationForm) };
  return medicationForm === medicine.form || doStockUnitsAgree(course, medicine);
}

function cycleOfPack(medicine: CabinetMedicine): Partial<WizardForm> {
  if (medicine.packAccountingMode !== 'WHOLE_PACKS') return {};
  switch (medicine.packCyclePreset) {
    case 'CYCLE_21_7':
      return {
        scheduleMode: 'COURSE',
        takeDays: String(medicine.activeUnitsPerPack ?? 21),
        pauseDays: pauseAfterPack(medicine),
        repeatCount: null,
      };
    case 'CONTINUOUS_28_24_4':
    case 'CONTINUOUS_28_26_2':
      return { scheduleMode: 'DAILY' };
    default:
      return {};
  }
}

/**
 * A medicine of the family's neither shows a course that the first step has promised to hide, nor takes anybody out of
 * his private mode. Judged by the member who was chosen before, even where the medicine brings another.
 */
export function visibilityWith(medicine: CabinetMedicine, form: WizardForm, family: WizardFamily) {
  if (medicine.visibility !== 'PRIVATE') {
    const isForOther = form.memberId !== family.viewer?.id;
    return isForOther && isViewerInPrivateMode(family) ? 'PRIVATE' : form.courseVisibility;
  }
  const member = selectedMemberOf(form, family);
  return member && isDependentMember(member) ? form.courseVisibility : 'PRIVATE';
}
