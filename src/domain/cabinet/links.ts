import type { ActiveConsumer, CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import type { FamilyMember } from '../records/member';
import type { FamilySettings } from '../records/settings';

/** What a medicine's link is found by: a course, or one that is still being entered. */
export type LinkableCourse = Pick<Course, 'name' | 'memberId'> & Partial<Pick<Course, 'cabinetMedicineId'>>;

/** A consumer as shown; those found from this device's courses carry no time. */
export type CabinetConsumer = Omit<ActiveConsumer, 'updatedAtEpochMs'> &
  Partial<Pick<ActiveConsumer, 'updatedAtEpochMs'>>;

export interface LowStockAssessment {
  isLow: boolean;
  remainingUnits: number;
  /** Null when nobody uses the medicine regularly. */
  daysLeft: number | null;
  exactDaysLeft: number | null;
  totalDaily: number;
  thresholdUnits: number;
  /** Consumers, as-needed ones included. */
  activeCoursesCount: number;
  /** Whole packs only. */
  sealedPacksCount?: number;
}

declare const pending: never;

export function doesCourseNameMatchCabinet(
  _courseName: string | null | undefined,
  _medicine: Pick<CabinetMedicine, 'name' | 'strengthText'>,
): boolean {
  return pending;
}
export function findLinkedActiveCourses(_courses: readonly Course[], _medicine: CabinetMedicine): Course[] {
  return pending;
}
export function getCourseDailyConsumptionRate(_course: Course): number {
  return pending;
}
export function getCabinetActiveConsumers(
  _medicine: CabinetMedicine,
  _courses: readonly Course[],
  _members?: readonly FamilyMember[] | null,
): CabinetConsumer[] {
  return pending;
}
export function reconcileCabinetActiveConsumers(
  _medicines: CabinetMedicine[],
  _courses: readonly Course[],
  _viewerMemberId?: string | null,
  _droppedCourseIds?: ReadonlySet<string>,
): CabinetMedicine[] {
  return pending;
}
export function findLinkedCabinetMedicine(
  _medicines: readonly CabinetMedicine[],
  _course: LinkableCourse | null | undefined,
): CabinetMedicine | undefined {
  return pending;
}
export function backfillCourseCabinetLinks(
  _courses: Course[],
  _medicines: readonly CabinetMedicine[],
): { medications: Course[]; linkedCourseIds: string[] } {
  return pending;
}
export function findCabinetIdsNeedingConsumerSync(
  _before: readonly CabinetMedicine[],
  _after: readonly CabinetMedicine[],
  _viewerMemberId: string | null | undefined,
): string[] {
  return pending;
}
export function isCabinetMedicineLowStock(
  _medicine: CabinetMedicine,
  _courses: readonly Course[],
  _settings?: Partial<FamilySettings> | null,
  _members?: readonly FamilyMember[] | null,
): LowStockAssessment {
  return pending;
}
