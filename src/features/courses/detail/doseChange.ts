import { roundToDecimals } from '@/core/numbers';
import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { isVolumeUnit, resolveUnitsPerIntake } from '@/domain/intakes/doseRules';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';

const FEWEST_UNITS = 0.125;

/**
 * Gives the course with another dose, with the stock units that an intake then uses, and linked to the medicine they
 * come from.
 *
 * 1. Where units and dose differ, as with one tablet of 500 mg, the units grow with the dose.
 * 2. Where they are equal, or either is unknown, they follow from the form, the unit and the medicine's strength.
 */
export function withDose(course: Course, doseAmount: number, medicines: readonly CabinetMedicine[]): Course {
  const medicine = findLinkedCabinetMedicine(medicines, course);
  return {
    ...course,
    doseAmount,
    unitsPerIntake: unitsOf(course, doseAmount, medicine),
    cabinetMedicineId: course.cabinetMedicineId || medicine?.id || null,
  };
}

function unitsOf(course: Course, doseAmount: number, medicine: CabinetMedicine | undefined): number {
  const { form, doseUnit, name, doseAmount: formerDose, unitsPerIntake: formerUnits } = course;
  if (formerDose > 0 && formerUnits > 0 && formerDose !== formerUnits) {
    const units = roundToDecimals((formerUnits * doseAmount) / formerDose, 3);
    // A piece cannot be split any further, a liquid can.
    return isVolumeUnit(doseUnit) ? units : Math.max(FEWEST_UNITS, units);
  }
  const { packSize, remainingUnits } = medicine ?? course;
  return resolveUnitsPerIntake({
    form,
    doseUnit,
    doseAmount,
    strengthText: medicine?.strengthText,
    medicineName: name,
    packSize,
    remainingUnits,
    cabinetDefaultUnit: medicine && stockUnitOfMedicine(medicine),
  });
}
