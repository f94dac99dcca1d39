import type { CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import type { DosageUnit } from '../records/enumerations';
import { findLinkedCabinetMedicine } from './links';
import { getEffectiveCabinetRemaining } from './stock';
import { stockUnitOfCourse } from './stockUnit';

export interface CourseStock {
  units: number;
  unit: DosageUnit;
}

/**
 * Gives what is left for a course, in the unit in which it is stocked: that of the medicine that its intakes draw on.
 * Without one the course counts for itself.
 */
export function courseStock(course: Course, medicines: readonly CabinetMedicine[]): CourseStock | null {
  const medicine = findLinkedCabinetMedicine(medicines, course);
  // Courses of older versions may lack it.
  const units: number | null | undefined = medicine
    ? getEffectiveCabinetRemaining(medicine)
    : course.remainingUnits;
  return units == null ? null : { units, unit: stockUnitOfCourse(course, medicine) };
}
