import { todayIso } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import type { ActiveConsumer, CabinetMedicine } from '../records/cabinet';
import { changeEach, changeList, changeRecord } from '../records/change';
import type { Course } from '../records/course';
import type { FamilyMember } from '../records/member';
import { DEFAULT_FAMILY_SETTINGS, type FamilySettings } from '../records/settings';
import { recordsOf } from '../records/storedLists';
import { numberOr, positiveOr } from '../records/storedNumbers';
import { resolveCourseForDate } from '../schedule/courseForDate';
import { effectiveDoseForDate, effectiveUnitsForDate } from '../schedule/doses';
import { batchesOf, isWholePackMedicine } from './batches';
import { computeDailyConsumption, daysOfStock } from './consumption';
import { doesCourseNameMatchCabinet, isNamedAlike, spelledName } from './courseNames';
import { canMemberUseCabinetMedicine, ownersOf } from './ownership';
import { isOpenPack, normalizeWholePackMedicine, sealedInOpeningOrder } from './packNormalization';
import { getEffectiveCabinetRemaining } from './stock';
import { doStockUnitsAgree, drawingOn } from './stockUnit';

export { doesCourseNameMatchCabinet };

/** What a medicine's link is found by: a course, or one that is still being entered. */
export type LinkableCourse = Pick<Course, 'name' | 'memberId' | 'form' | 'doseUnit'> &
  Partial<Pick<Course, 'cabinetMedicineId'>>;

/** A consumer as shown; those found from this device's courses carry no time. */
export type CabinetConsumer = Omit<ActiveConsumer, 'updatedAtEpochMs'> &
  Partial<Pick<ActiveConsumer, 'updatedAtEpochMs'>>;

export interface LowStockAssessment {
  isLow: boolean;
  remainingUnits: number;
  /** Null when nobody uses the medicine regularly. */
  daysLeft: number | null;
  exactDaysLeft: number | null;
  /** At the doses in force today. */
  totalDaily: number;
  thresholdUnits: number;
  /** Consumers, as-needed ones included. */
  activeCoursesCount: number;
  /** Whole packs only. */
  sealedPacksCount?: number;
}

const FEWEST_UNITS = 4;
/** Rates that differ by less are the same, so that rounding on another device starts no synchronisation. */
const SAME_RATE = 0.0005;

/** Tells whether a course without a link is of the medicine: it bears its name, and its doses fit the stock. */
export function isLinkedByName(course: LinkableCourse, medicine: CabinetMedicine): boolean {
  return doesCourseNameMatchCabinet(course.name, medicine) && doStockUnitsAgree(course, medicine);
}

/**
 * Gives the courses that draw on the medicine now. One whose last day has passed no longer does, though nobody has
 * completed it. A course linked to another medicine never goes by name.
 */
export function findLinkedActiveCourses(
  courses: readonly Course[],
  medicine: CabinetMedicine,
  today: string = todayIso(),
): Course[] {
  return courses.filter(
    (course) =>
      course.status === 'ACTIVE' &&
      !(course.endDateIso && course.endDateIso < today) &&
      (course.cabinetMedicineId
        ? course.cabinetMedicineId === medicine.id
        : isLinkedByName(course, medicine)) &&
      canMemberUseCabinetMedicine(medicine, course.memberId),
  );
}

/** Gives the stock units that the course uses a day in the long run, at the dose in force on the date. */
export function getCourseDailyConsumptionRate(stored: Course, dateIso: string = todayIso()): number {
  const course = resolveCourseForDate(stored, dateIso);
  if (course.schedule?.kind === 'PRN') return 0;
  const units = effectiveUnitsForDate(course, dateIso);
  const computed = computeDailyConsumption(course.schedule, units, effectiveDoseForDate(course, dateIso));
  return positiveOr(computed, null) ?? positiveOr(course.dailyConsumption, 0);
}

/**
 * Gives everyone who draws on the medicine: this device's courses, and behind them those that only other
 * devices know. With members given, archived ones no longer count.
 */
export function getCabinetActiveConsumers(
  medicine: CabinetMedicine,
  courses: readonly Course[],
  members?: readonly FamilyMember[] | null,
  today?: string,
): CabinetConsumer[] {
  const archived = new Set(members?.filter((member) => member.isArchived).map((member) => member.id));
  const consumers = new Map<string, CabinetConsumer>();
  for (const course of findLinkedActiveCourses(courses, medicine, today)) {
    if (!archived.has(course.memberId)) consumers.set(course.id, consumerOf(course, medicine, today));
  }
  if (medicine.visibility === 'PRIVATE') return [...consumers.values()];

  const known = new Set(courses.map((course) => course.id));
  for (const stored of completeConsumers(medicine)) {
    const { courseId, memberId } = stored;
    if (known.has(courseId) || consumers.has(courseId) || archived.has(memberId)) continue;
    consumers.set(courseId, {
      ...stored,
      dailyConsumption: roundToDecimals(positiveOr(stored.dailyConsumption, 0), 4),
      isPrn: Boolean(stored.isPrn),
    });
  }
  return [...consumers.values()];
}

/**
 * Writes this device's courses into the medicines' consumer lists, which travel to the other devices. Entries
 * of courses that only other devices know stay. Private medicines keep their lists as they are.
 *
 * A deleted course is no longer among the courses: name it as dropped, or its entry looks like another
 * device's. Entries of the viewer's own are always rewritten.
 */
export function reconcileCabinetActiveConsumers(
  medicines: CabinetMedicine[],
  courses: readonly Course[],
  viewerMemberId?: string | null,
  droppedCourseIds?: ReadonlySet<string> | null,
): CabinetMedicine[] {
  const now = Date.now();
  const known = new Set(courses.map((course) => course.id));
  const isOfOtherDevice = ({ courseId, memberId }: ActiveConsumer) =>
    !known.has(courseId) &&
    !droppedCourseIds?.has(courseId) &&
    !(viewerMemberId && memberId === viewerMemberId);

  return changeEach(medicines, (medicine) => {
    if (medicine.visibility === 'PRIVATE') return medicine;
    const stored = recordsOf(medicine.activeConsumers);
    const own = findLinkedActiveCourses(courses, medicine).map((course) =>
      rewritten(
        stored.find((entry) => entry.courseId === course.id),
        consumerOf(course, medicine),
        now,
      ),
    );
    const activeConsumers = changeList(stored, [
      ...completeConsumers(medicine).filter(isOfOtherDevice),
      ...own,
    ]);
    return activeConsumers === stored ? medicine : { ...medicine, activeConsumers };
  });
}

/** Finds the medicine that a course draws on: by its link, even to an archived one, else by its name. */
export function findLinkedCabinetMedicine(
  medicines: readonly CabinetMedicine[],
  course: LinkableCourse | null | undefined,
): CabinetMedicine | undefined {
  if (!course) return undefined;
  const linked = course.cabinetMedicineId
    ? medicines.find((medicine) => medicine.id === course.cabinetMedicineId)
    : undefined;
  if (linked && canMemberUseCabinetMedicine(linked, course.memberId)) return linked;
  return findByName(medicines, course);
}

/** Links the courses that have no link yet and are named like a medicine. */
export function backfillCourseCabinetLinks(
  courses: Course[],
  medicines: readonly CabinetMedicine[],
): { medications: Course[]; linkedCourseIds: string[] } {
  const linkedCourseIds: string[] = [];
  const medications = changeEach(courses, (course) => {
    if (course.cabinetMedicineId || course.status === 'ARCHIVED') return course;
    const medicine = findByName(medicines, course);
    if (!medicine) return course;
    linkedCourseIds.push(course.id);
    return { ...course, cabinetMedicineId: medicine.id };
  });
  return { medications, linkedCourseIds };
}

/** Gives the shared medicines whose entries of the viewer's own courses changed: the server must hear of them. */
export function findCabinetIdsNeedingConsumerSync(
  before: readonly CabinetMedicine[],
  after: readonly CabinetMedicine[],
  viewerMemberId: string | null | undefined,
): string[] {
  if (!viewerMemberId) return [];
  const signatureOf = (medicine: CabinetMedicine) =>
    recordsOf(medicine.activeConsumers)
      .filter((entry) => entry.memberId === viewerMemberId)
      .map((entry) => `${entry.courseId}:${numberOr(entry.dailyConsumption, 0)}:${entry.isPrn ? 1 : 0}`)
      .sort()
      .join('|');
  const formerById = new Map(before.map((medicine) => [medicine.id, medicine]));
  return after
    .filter((medicine) => {
      const former = formerById.get(medicine.id);
      return former && medicine.visibility !== 'PRIVATE' && signatureOf(former) !== signatureOf(medicine);
    })
    .map((medicine) => medicine.id);
}

/**
 * Judges whether a medicine runs low.
 *
 * 1. Counted in units, it does when few units are left, by number or by share of its pack, or when they last
 *    only a few days.
 * 2. Counted in whole packs, it never does while a sealed pack is left.
 */
export function isCabinetMedicineLowStock(
  medicine: CabinetMedicine,
  courses: readonly Course[],
  familySettings?: Partial<FamilySettings> | null,
  members?: readonly FamilyMember[] | null,
  today?: string,
): LowStockAssessment {
  const { lowStockPercentThreshold, lowStockDaysThreshold } = DEFAULT_FAMILY_SETTINGS;
  const percent = clamp(numberOr(familySettings?.lowStockPercentThreshold, lowStockPercentThreshold), 5, 50);
  const fewDays = clamp(numberOr(familySettings?.lowStockDaysThreshold, lowStockDaysThreshold), 1, 30);
  const thresholdUnits = Math.max(FEWEST_UNITS, Math.ceil((numberOr(medicine.packSize, 0) * percent) / 100));

  const consumers = getCabinetActiveConsumers(medicine, courses, members, today);
  const totalDaily = roundToDecimals(
    consumers.reduce((sum, consumer) => sum + consumer.dailyConsumption, 0),
    4,
  );
  const remainingUnits = getEffectiveCabinetRemaining(medicine);
  const days = daysOfStock(remainingUnits, totalDaily);
  const lastsFewDays = days !== null && days.whole <= fewDays;
  const assessment = {
    isLow: remainingUnits <= thresholdUnits || lastsFewDays,
    remainingUnits,
    daysLeft: days?.whole ?? null,
    exactDaysLeft: days?.exact ?? null,
    totalDaily,
    thresholdUnits,
    activeCoursesCount: consumers.length,
  };
  if (!isWholePackMedicine(medicine)) return assessment;

  const packs = batchesOf(normalizeWholePackMedicine(medicine));
  const sealedPacksCount = sealedInOpeningOrder(packs).length;
  const activeUnits = packs.find(isOpenPack)?.remainingUnits ?? 0;
  const isLastPackLow = activeUnits <= Math.max(thresholdUnits, fewDays) || lastsFewDays;
  return {
    ...assessment,
    isLow: remainingUnits <= 0 || (sealedPacksCount === 0 && isLastPackLow),
    sealedPacksCount,
  };
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}

function findByName(
  medicines: readonly CabinetMedicine[],
  course: LinkableCourse,
): CabinetMedicine | undefined {
  const { memberId } = course;
  const candidates = medicines.filter(
    (medicine) =>
      !medicine.isArchived &&
      isLinkedByName(course, medicine) &&
      canMemberUseCabinetMedicine(medicine, memberId),
  );
  // A family that has a card in each alphabet keeps them apart.
  const spelledAlike = candidates.filter((medicine) => isNamedAlike(course.name, medicine, spelledName));
  const possible = spelledAlike.length > 0 ? spelledAlike : candidates;
  return possible.find((medicine) => ownersOf(medicine).includes(memberId)) ?? possible[0];
}

/** Leaves out entries that don't say whose they are. */
function completeConsumers(medicine: CabinetMedicine): ActiveConsumer[] {
  return recordsOf(medicine.activeConsumers).filter((entry) => entry.courseId && entry.memberId);
}

function consumerOf(course: Course, medicine: CabinetMedicine, today?: string): CabinetConsumer {
  return {
    courseId: course.id,
    memberId: course.memberId,
    dailyConsumption: getCourseDailyConsumptionRate(drawingOn(course, medicine), today),
    isPrn: course.schedule?.kind === 'PRN',
  };
}

/** An entry keeps its time while it says the same. */
function rewritten(
  stored: ActiveConsumer | undefined,
  consumer: CabinetConsumer,
  now: number,
): ActiveConsumer {
  const saysTheSame =
    stored !== undefined &&
    stored.memberId === consumer.memberId &&
    Boolean(stored.isPrn) === consumer.isPrn &&
    Math.abs(numberOr(stored.dailyConsumption, 0) - consumer.dailyConsumption) < SAME_RATE;
  const updatedAtEpochMs = (saysTheSame && stored.updatedAtEpochMs) || now;
  const entry = { ...consumer, updatedAtEpochMs };
  return stored ? changeRecord(stored, entry) : entry;
}
