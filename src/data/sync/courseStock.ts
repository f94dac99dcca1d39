import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { Course } from '@/domain/records/course';

/** Lets every course show the stock of the medicine that it draws on. Of two medicines with one id the later counts. */
export function showStockOf(courses: Course[], medicines: readonly CabinetMedicine[]): Course[] {
  const units = new Map(medicines.map(({ id, remainingUnits }) => [id, remainingUnits]));
  return changeEach(courses, (course) => {
    const remainingUnits = units.get(course.cabinetMedicineId ?? '');
    return remainingUnits === undefined ? course : changeRecord(course, { remainingUnits });
  });
}
