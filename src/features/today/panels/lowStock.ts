import { addDays } from '@/core/dates';
import {
  type CabinetConsumer,
  getCabinetActiveConsumers,
  isCabinetMedicineLowStock,
} from '@/domain/cabinet/links';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { FamilySettings } from '@/domain/records/settings';
import { generateSlotsForDate } from '@/domain/schedule/slots';
import type { LowStockMedicine } from '../todayTypes';

/** Nobody knows when a medicine taken as needed runs out. It may be needed this week. */
const DAYS_AS_NEEDED = 7;
const DAYS_AHEAD = 100;

/** Of the medicines that somebody takes and that run low, finds the one that runs out first. */
export function findLowStockMedicine(
  viewer: FamilyMember | undefined,
  medicines: readonly CabinetMedicine[],
  courses: readonly Course[],
  members: readonly FamilyMember[],
  familySettings: Partial<FamilySettings> | undefined,
  today: string,
): LowStockMedicine | null {
  let first: LowStockMedicine | null = null;
  let fewestDays = Number.POSITIVE_INFINITY;
  for (const cab of medicines) {
    if (cab.isArchived || !canViewerSeeCabinetMedicine(viewer, cab)) continue;
    const stock = isCabinetMedicineLowStock(cab, courses, familySettings, members, today);
    if (!stock.isLow) continue;
    const consumers = getCabinetActiveConsumers(cab, courses, members, today);
    const days = daysUntilFirstUse(consumers, courses, today) + (stock.exactDaysLeft ?? DAYS_AS_NEEDED);
    if (days >= fewestDays) continue;
    fewestDays = days;
    first = {
      cab,
      rem: stock.remainingUnits,
      owner: members.find((member) => member.id === consumers[0].memberId),
      daysLeft: stock.daysLeft,
    };
  }
  return first;
}

/** Neither a course that is still to begin nor a weekly one needs anything before. What nobody takes is never used. */
function daysUntilFirstUse(
  consumers: readonly CabinetConsumer[],
  courses: readonly Course[],
  today: string,
): number {
  return Math.min(
    ...consumers.map(({ courseId }) => {
      const course = courses.find(({ id }) => id === courseId);
      let days = 0;
      while (course && days < DAYS_AHEAD && !isPlannedOn(course, addDays(today, days), today)) days++;
      return days;
    }),
  );
}

const isPlannedOn = (course: Course, dateIso: string, today: string) =>
  generateSlotsForDate(course, dateIso, today, '00:00', () => '').length > 0;
