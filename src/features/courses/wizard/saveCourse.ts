import type { CabinetMedicine } from '@/domain/records/cabinet';
import { newRecordId } from '@/store/recordIds';
import { accountKeyFor, canStoreViewerManageMember, storeText } from '@/store/storeHelpers';
import type { CabinetMedicineInput, NewCourse, StoreGet } from '@/store/storeState';
import { courseFromForm, medicineFromForm } from './courseFromForm';
import { findNamesake, isUsedUp } from './namesake';
import { findMedicine, type WizardFamily } from './wizardFamily';
import type { WizardForm } from './wizardForm';

export interface SavedCourse {
  /** The cabinet has a new medicine with it. */
  addedMedicine: boolean;
}

/**
 * Saves what one wizard has entered: the cabinet's medicine, the course, and the end of the draft. Saving can fail after
 * the course is already there, so what was added is remembered: the next try goes on from there and adds nothing twice.
 */
export function createCourseSaver(getState: StoreGet, onAdded?: (courseId: string | null) => void) {
  const ownMedicineId = newRecordId('cab');
  let courseId: string | null = null;
  let addedMedicine = false;

  /** Gives the medicine that the course draws on, and makes it when the cabinet has none. */
  async function provideMedicine(
    form: WizardForm,
    family: WizardFamily,
  ): Promise<CabinetMedicine | undefined> {
    if (form.cabinetMedicineId) return findMedicine(family, form.cabinetMedicineId);
    const others = family.cabinetMedicines.filter(({ id }) => id !== ownMedicineId);
    const namesake = findNamesake(form, { ...family, cabinetMedicines: others });
    if (namesake) return restockWhenEmpty(namesake, medicineFromForm(form, family));
    if (!form.autoAddToCabinet) return undefined;

    const id = await getState().upsertCabinetMedicine({
      ...medicineFromForm(form, family),
      id: ownMedicineId,
    });
    addedMedicine = id !== '';
    return medicineNow(id);
  }

  /** What was entered for a medicine that is used up has been bought anew. */
  async function restockWhenEmpty(
    medicine: CabinetMedicine,
    { remainingUnits, packSize, expiryDateIso = null, batchNumber = null }: CabinetMedicineInput,
  ): Promise<CabinetMedicine | undefined> {
    if (!isUsedUp(medicine) || remainingUnits <= 0) return medicine;
    await getState().replenishMedicine(medicine.id, {
      remainingUnits,
      packSize,
      expiryDateIso,
      batchNumber,
      openedDateIso: null,
      shelfLifeAfterOpeningDays: null,
    });
    return medicineNow(medicine.id);
  }

  function medicineNow(medicineId: string): CabinetMedicine | undefined {
    return getState().snapshot.cabinetMedicines.find(({ id }) => id === medicineId);
  }

  async function addCourse(course: NewCourse): Promise<void> {
    const { addCourse: add, snapshot } = getState();
    const former = new Set(snapshot.medications);
    const saved = add(course);
    // The course stands in the state from now on, whether or not it can be written to the disk.
    courseId = getState().snapshot.medications.find((other) => !former.has(other))?.id ?? null;
    onAdded?.(courseId);
    await saved;
  }

  /** Null when nothing was added: the user may not, or is another one by now. Rejects when it could not be saved. */
  return async function saveCourse(
    form: WizardForm,
    family: WizardFamily,
    draftId: string,
  ): Promise<SavedCourse | null> {
    const { showToast, updateCourse, deleteCourseDraft } = getState();
    if (!canStoreViewerManageMember(getState(), form.memberId)) {
      showToast(storeText('cabinet.noPermAddCourse'));
      return null;
    }
    const account = accountKeyFor(getState());
    const isSameUser = () => accountKeyFor(getState()) === account;

    const added = getState().snapshot.medications.find(({ id }) => id === courseId);
    if (added) {
      const { cabinetMedicineId, remainingUnits, packSize } = added;
      const medicine = findMedicine(family, cabinetMedicineId);
      const course = courseFromForm(form, family, medicine);
      await updateCourse({ ...added, ...course, cabinetMedicineId, remainingUnits, packSize });
    } else {
      const medicine = await provideMedicine(form, family);
      if (!isSameUser()) return null;
      await addCourse(courseFromForm(form, family, medicine));
    }
    if (!isSameUser()) return null;
    if (getState().drafts.some((draft) => draft.draftId === draftId)) await deleteCourseDraft(draftId);
    return { addedMedicine };
  };
}
