import {
  convertVolume,
  getAllowedUnitsForForm,
  getStockUnit,
  isContentUnit,
  isMassUnit,
  piecesByContent,
} from '../intakes/doseRules';
import type { CabinetMedicine } from '../records/cabinet';
import { changeRecord } from '../records/change';
import type { Course } from '../records/course';
import type { DosageUnit } from '../records/enumerations';
import { stagesOf } from '../schedule/scheduleFields';
import { computeDailyConsumption } from './consumption';

/* A dose has its unit and a stock has its own. Here a course and a medicine of the cabinet are brought together. */

/** A course, or one that is still being entered. */
export type DosedCourse = Pick<Course, 'form' | 'doseUnit'>;
export type CountedMedicine = Pick<CabinetMedicine, 'form' | 'defaultDoseUnit'>;
type DrawnMedicine = CountedMedicine &
  Pick<CabinetMedicine, 'name' | 'strengthText' | 'packSize' | 'remainingUnits'>;

/** A spray and an inhaler count the same puffs under two names. */
const PUFFS: ReadonlySet<DosageUnit> = new Set(['SPRAY', 'DOSE']);
const PIECES: ReadonlySet<DosageUnit> = new Set(['TABLET', 'CAPSULE']);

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
 * 2. A dose by weight, or by a vitamin's units, does not say what it is counted in, and fits any stock of its form.
 *    Vitamins also come as what a pack calls tablets or capsules.
 * 3. Drops, spoons and millilitres fit each other, as do puffs, where both forms are measured either way: a syrup does
 *    not come out of a bottle of drops.
 */
export function doStockUnitsAgree(course: DosedCourse, medicine: CountedMedicine): boolean {
  const own = stockUnitOfCourse(course);
  const stocked = stockUnitOfMedicine(medicine);
  const isSameForm = course.form === medicine.form;
  if (own === stocked) return isSameForm || own !== 'UNIT';
  if (isContentUnit(course.form, course.doseUnit) && !isMassUnit(own)) {
    if (isSameForm || (course.form === 'VITAMINS' && PIECES.has(stocked))) return true;
  }
  return (
    (convertVolume(1, own, stocked) !== null || (PUFFS.has(own) && PUFFS.has(stocked))) &&
    getAllowedUnitsForForm(course.form).includes(stocked) &&
    getAllowedUnitsForForm(medicine.form).includes(own)
  );
}

/**
 * Gives the course with the units that its intakes take from this medicine. Those of a liquid, and those that follow from
 * what a piece holds, are worked out anew: the medicine may have come into the cabinet after the course, be counted in
 * another unit by now, or be sold in another strength.
 */
export function drawingOn(course: Course, medicine: DrawnMedicine | undefined): Course {
  if (!medicine) return course;
  const { form, doseUnit } = course;
  const { name: medicineName, strengthText, packSize, remainingUnits } = medicine;
  const stockUnit = stockUnitOfMedicine(medicine);
  const unitsOf = (doseAmount: number) =>
    convertVolume(doseAmount, doseUnit, stockUnit) ??
    piecesByContent({ form, doseUnit, doseAmount, medicineName, strengthText, packSize, remainingUnits });
  // A taper from 40 mg may end with tablets of 1 mg: they are that strong, though nobody takes forty of them.
  const unitsByStage = (doseAmount: number) => {
    const stage = stagesOf(course.schedule).find((other) => unitsOf(other.doseAmount));
    return stage ? ((unitsOf(stage.doseAmount) ?? 0) * doseAmount) / stage.doseAmount : null;
  };
  return withUnits(course, (doseAmount) => unitsOf(doseAmount) ?? unitsByStage(doseAmount));
}

/** Gives the course of a medicine that leaves the cabinet. It goes on counting what is left, in its own unit. */
export function countingAlone(course: Course, medicine: DrawnMedicine): Course {
  const own = stockUnitOfCourse(course);
  const inOwnUnit = (units: number) => convertVolume(units, stockUnitOfMedicine(medicine), own) ?? units;
  return {
    ...withUnits(drawingOn(course, medicine), (dose) => convertVolume(dose, course.doseUnit, own)),
    cabinetMedicineId: null,
    remainingUnits: inOwnUnit(course.remainingUnits),
    packSize: inOwnUnit(course.packSize),
  };
}

/** Where nothing is known of a dose, its units stay as they are. */
function withUnits(course: Course, unitsOf: (doseAmount: number) => number | null): Course {
  const { doseAmount, schedule, pendingUpdate } = course;
  const unitsPerIntake = unitsOf(doseAmount);
  if (!unitsPerIntake) return course;
  const pendingUnits = unitsOf(pendingUpdate?.doseAmount ?? doseAmount);
  return changeRecord(course, {
    unitsPerIntake,
    dailyConsumption: computeDailyConsumption(schedule, unitsPerIntake, doseAmount) ?? null,
    ...(pendingUpdate &&
      pendingUnits && { pendingUpdate: changeRecord(pendingUpdate, { unitsPerIntake: pendingUnits }) }),
  });
}
