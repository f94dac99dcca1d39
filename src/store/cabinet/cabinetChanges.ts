import { todayIso } from '@/core/dates';
import { batchesOf } from '@/domain/cabinet/batches';
import { nameWithStrength, partedName } from '@/domain/cabinet/courseNames';
import { doesCourseNameMatchCabinet, findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { asRestocked, canMemberUseCabinetMedicine } from '@/domain/cabinet/packs';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { doStockUnitsAgree, stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import type { CabinetBatch, CabinetMedicine, ShoppingItem } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { Course } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { newRecordId } from '../recordIds';

/** Puts the medicine in its place, and lets every course linked to it show its stock. */
export function withStockOf(
  snapshot: AppSnapshot,
  medicine: CabinetMedicine,
  shownBesides?: Pick<Course, 'packSize'>,
): AppSnapshot {
  const shown = { remainingUnits: getEffectiveCabinetRemaining(medicine), ...shownBesides };
  return {
    ...snapshot,
    cabinetMedicines: withMedicine(snapshot.cabinetMedicines, medicine),
    medications: changeEach(snapshot.medications, (course) =>
      course.cabinetMedicineId === medicine.id ? changeRecord(course, shown) : course,
    ),
  };
}

/** A new medicine goes to the end. One that was restocked in any way may be listed by itself when it next runs low. */
export function withMedicine(medicines: CabinetMedicine[], medicine: CabinetMedicine): CabinetMedicine[] {
  const former = medicines.find(({ id }) => id === medicine.id);
  if (!former) return [...medicines, medicine];
  const isRestocked = getEffectiveCabinetRemaining(medicine) > getEffectiveCabinetRemaining(former);
  const changed = isRestocked ? changeRecord(medicine, { inShoppingList: false }) : medicine;
  return medicines.map((other) => (other === former ? changed : other));
}

/**
 * Adds what was bought as a batch of its own. Stock that had no batch becomes the first one. A medicine that is bought
 * again comes back from the archive.
 */
export function withNewBatch(medicine: CabinetMedicine, bought: Omit<CabinetBatch, 'id'>): CabinetMedicine {
  const stored = batchesOf(medicine);
  const former = stored.length > 0 ? stored : [looseStockOf(medicine)];
  const batches = [...former, { ...bought, id: newRecordId('batch') }];
  const restocked = {
    ...medicine,
    ...asRestocked({ ...medicine, batches: former }),
    batches,
  };
  return { ...restocked, remainingUnits: getEffectiveCabinetRemaining(restocked) };
}

function looseStockOf(medicine: CabinetMedicine): CabinetBatch {
  return {
    id: `batch_base_${medicine.id}`,
    batchNumber: medicine.batchNumber ?? null,
    expiryDateIso: medicine.expiryDateIso ?? null,
    openedDateIso: medicine.openedDateIso ?? null,
    shelfLifeAfterOpeningDays: medicine.shelfLifeAfterOpeningDays ?? null,
    remainingUnits: medicine.remainingUnits,
    packSize: medicine.packSize,
  };
}

/**
 * Brings the courses in line with a medicine that was saved.
 *
 * 1. The medicine's are the courses linked to it, and those without a link that bear its name, the new one or
 *    the former, and whose doses fit its stock. Their members must be allowed to use it.
 * 2. They are linked to it from now on.
 * 3. When its name, form, pack size or stock changed, they take over all four. A name that says the strength goes
 *    on saying it, and one that says more, as for which eye the drops are, that as well.
 */
export function alignCourses(
  { medications, cabinetMedicines }: AppSnapshot,
  medicine: CabinetMedicine,
  former: CabinetMedicine | undefined,
): Course[] {
  const { id, name, form, packSize, remainingUnits } = medicine;
  const shown = { name, form, packSize, remainingUnits };
  const isChanged = former !== undefined && changeRecord(former, shown) !== former;
  const versions = former ? [former, medicine] : [medicine];
  const others = cabinetMedicines.filter((other) => other.id !== id);
  const isOfMedicine = (course: Course) => {
    if (!canMemberUseCabinetMedicine(medicine, course.memberId)) return false;
    if (course.cabinetMedicineId) return course.cabinetMedicineId === id;
    return (
      course.status !== 'ARCHIVED' &&
      canMemberUseCabinetMedicine(versions[0], course.memberId) &&
      versions.some((version) => doesCourseNameMatchCabinet(course.name, version)) &&
      doStockUnitsAgree(course, medicine)
    );
  };
  return changeEach(medications, (stored) => {
    const course = isOfUnknownForm(stored, others) ? asCapsulesOf(medicine, stored) : stored;
    if (!isOfMedicine(course)) return stored;
    const [ownName, added] = partedName(course.name, ...versions);
    const fullName = former && nameWithItsStrength({ ...course, name: ownName }, medicine, former);
    return changeRecord(course, {
      cabinetMedicineId: id,
      ...(isChanged && { ...shown, name: name + added }),
      ...(fullName && { name: fullName + added }),
    });
  });
}

/** The first set-up asks neither for the form nor for the visibility, and calls every medicine tablets. */
function isOfUnknownForm(course: Course, medicines: readonly CabinetMedicine[]): boolean {
  return (
    course.visibility === undefined &&
    course.doseUnit === 'TABLET' &&
    !course.cabinetMedicineId &&
    !findLinkedCabinetMedicine(medicines, course)
  );
}

function asCapsulesOf(medicine: CabinetMedicine, course: Course): Course {
  return !medicine.isArchived && stockUnitOfMedicine(medicine) === 'CAPSULE'
    ? { ...course, form: medicine.form, doseUnit: 'CAPSULE' }
    : course;
}

/** Gives the name of a course that says how strong its medicine is. What was taken before a change keeps its name. */
function nameWithItsStrength(
  course: Course,
  medicine: CabinetMedicine,
  former: CabinetMedicine,
): string | null {
  const [formerName, newName] = [former, medicine].map(nameWithStrength);
  if (formerName === former.name || !doesCourseNameMatchCabinet(course.name, { name: formerName }))
    return null;
  const status = courseStatusOn(course, todayIso());
  const isOver = status === 'COMPLETED' || status === 'ARCHIVED';
  return isOver || newName === formerName ? course.name : newName;
}

/**
 * Lets the shopping entries of a medicine that was saved be as private as it is. The family has been told that a hidden
 * entry was deleted, so it comes back as a new one.
 */
export function alignShoppingItems(items: ShoppingItem[], medicine: CabinetMedicine): ShoppingItem[] {
  return changeEach(items, (item) => {
    if (item.cabinetMedicineId !== medicine.id) return item;
    if (medicine.visibility === 'PRIVATE') return changeRecord(item, { visibility: 'PRIVATE' });
    const { visibility, ...shared } = item;
    return visibility === 'PRIVATE' && !item.isTransferred && !item.medicationId
      ? { ...shared, id: newRecordId('shop') }
      : item;
  });
}
