import { convertVolume, getAllowedUnitsForForm, getStockUnit, isMassUnit } from '../intakes/doseRules';
import type { CabinetMedicine } from '../records/cabinet';
import { changeRecord } from '../records/change';
import type { Course } from '../records/course';
import type { DosageUnit } from '../records/enumerations';
import { computeDailyConsumption } from './consumption';

/* A dose has its unit and a stock has its own. Here a course and a medicine of the cabinet are brought together. */

/** A course, or one that is still being entered. */
export type DosedCourse = Pick<Course, 'form' | 'doseUnit'>;
export type CountedMedicine = Pick<CabinetMedicine, 'form' | 'defaultDoseUnit'>;

/** A spray and an inhaler count the same puffs under two names. */
const PUFFS: ReadonlySet<DosageUnit> = new Set(['SPRAY', 'DOSE']);

export function stockUnitOfMedicine({ form, defaultDoseUnit }: CountedMedicine): DosageUnit {
  return getStockUnit(form, defaultDoseUnit, defaultDoseUnit);
}

/** The unit of the stock that a course draws on: the medicine's, or without one its own. */
export function stockUnitOfCourse(course: DosedCourse, medicine?: CountedMedicine): DosageUnit {
  return medicine ? stockUnitOfMedicine(medicine) : getStockUnit(course.form, course.doseUnit);
}

/**
 * Tells whether a course's doses can come out of a medicine's stock. One name is sold as tablets and as a syrup.
 *
 * 1. They can when both count in the same unit. A "unit" is a piece of its form, though: a patch is no suppository.
 * 2. A dose by weight does not say what it is counted in, and fits any stock of its form.
 * 3. Drops, spoons and millilitres fit each other, as do puffs, where both forms are measured either way: a syrup does
 *    not come out of a bottle of drops.
 */
export function doStockUnitsAgree(course: DosedCourse, medicine: CountedMedicine): boolean {
  const own = stockUnitOfCourse(course);
  const stocked = stockUnitOfMedicine(medicine);
  const isSameForm = course.form === medicine.form;
  if (own === stocked) return isSameForm || own !== 'UNIT';
  if (isSameForm && isMassUnit(course.doseUnit) && !isMassUnit(own)) return true;
  return (
    (convertVolume(1, own, stocked) !== null || (PUFFS.has(own) && PUFFS.has(stocked))) &&
    getAllowedUnitsForForm(course.form).includes(stocked) &&
    getAllowedUnitsForForm(medicine.form).includes(own)
  );
}

/**
 * Gives the course with the units that its intakes take from this medicine. Those of a liquid are worked out anew: the
 * medicine may have come into the cabinet after the course, or be counted in another unit by now.
 */
export function drawingOn(course: Course, medicine: CountedMedicine | undefined): Course {
  return medicine ? withLiquidUnits(course, stockUnitOfMedicine(medicine)) : course;
}

/** Gives the course of a medicine that leaves the cabinet. It goes on counting what is left, in its own unit. */
export function countingAlone(course: Course, medicine: CountedMedicine): Course {
  const own = stockUnitOfCourse(course);
  const inOwnUnit = (units: number) => convertVolume(units, stockUnitOfMedicine(medicine), own) ?? units;
  return {
    ...withLiquidUnits(course, own),
    cabinetMedicineId: null,
    remainingUnits: inOwnUnit(course.remainingUnits),
    packSize: inOwnUnit(course.packSize),
  };
}

function withLiquidUnits(course: Course, stockUnit: DosageUnit): Course {
  const { doseAmount, doseUnit, schedule, pendingUpdate } = course;
  const unitsPerIntake = convertVolume(doseAmount, doseUnit, stockUnit);
  if (!unitsPerIntake) return course;
  const pendingUnits = convertVolume(pendingUpdate?.doseAmount ?? doseAmount, doseUnit, stockUnit);
  return changeRecord(course, {
    unitsPerIntake,
    dailyConsumption: computeDailyConsumption(schedule, unitsPerIntake, doseAmount) ?? null,
    ...(pendingUpdate &&
      pendingUnits && { pendingUpdate: changeRecord(pendingUpdate, { unitsPerIntake: pendingUnits }) }),
  });
}
