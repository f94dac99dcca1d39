import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { getStockUnit } from '@/domain/doseRules';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import type { DosageUnit } from '@/domain/records/enumerations';

export interface CourseStock {
  units: number;
  unit: DosageUnit;
}

/**
 * Gives what is left for a course, in the unit in which it is stocked: that of its medicine in the cabinet, or else
 * of the medicine of the same name. Without either the course counts for itself.
 */
export function courseStock(course: Course, medicines: readonly CabinetMedicine[]): CourseStock | null {
  const name = course.name.toLowerCase();
  const medicine =
    medicines.find(({ id }) => id === course.cabinetMedicineId) ??
    medicines.find((candidate) => candidate.name.toLowerCase() === name);
  if (medicine) {
    return {
      units: getEffectiveCabinetRemaining(medicine),
      unit: getStockUnit(medicine.form, medicine.defaultDoseUnit),
    };
  }
  // Courses of older versions may lack it.
  const units: number | null | undefined = course.remainingUnits;
  return units == null ? null : { units, unit: getStockUnit(course.form, course.doseUnit) };
}
