import { addDays, daysBetween } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import {
  type CabinetConsumer,
  getCabinetActiveConsumers,
  isCabinetMedicineLowStock,
} from '@/domain/cabinet/links';
import { drawingOn } from '@/domain/cabinet/stockUnit';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { FamilySettings } from '@/domain/records/settings';
import { effectiveUnitsForDate } from '@/domain/schedule/doses';
import { generateSlotsForDate } from '@/domain/schedule/slots';
import type { LowStockMedicine } from '../todayTypes';

/** Nobody knows when a medicine taken as needed runs out. It may be needed this week. */
const DAYS_AS_NEEDED = 7;
const DAYS_AHEAD = 100;

/** Gives the units that somebody is to take so many days from today. What is due by now has been taken. */
type Plan = (daysAhead: number) => number;

/** Of the medicines that somebody takes and that run low, finds the one of which a dose will be lacking first. */
export function findLowStockMedicine(
  viewer: FamilyMember | undefined,
  medicines: readonly CabinetMedicine[],
  courses: readonly Course[],
  members: readonly FamilyMember[],
  familySettings: Partial<FamilySettings> | undefined,
  today: string,
  now = '00:00',
): LowStockMedicine | null {
  let first: LowStockMedicine | null = null;
  let fewestDays = DAYS_AHEAD;
  for (const cab of medicines) {
    if (cab.isArchived || !canViewerSeeCabinetMedicine(viewer, cab)) continue;
    const stock = isCabinetMedicineLowStock(cab, courses, familySettings, members, today);
    const consumers = stock.isLow ? getCabinetActiveConsumers(cab, courses, members, today) : [];
    if (consumers.length === 0) continue;
    const plans = consumers.map((consumer) => planOf(consumer, cab, courses, today, now));
    const days = daysSupplied(stock.remainingUnits, plans, fewestDays);
    if (first && days >= fewestDays) continue;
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

/** Gives the days until a plan asks for more than is left. */
function daysSupplied(units: number, plans: readonly Plan[], mostDays: number): number {
  let left = units;
  for (let days = 0; days < mostDays; days++) {
    left = roundToDecimals(left - plans.reduce((sum, plan) => sum + plan(days), 0), 3);
    if (left < 0) return days;
  }
  return mostDays;
}

function planOf(
  { courseId, dailyConsumption, isPrn }: CabinetConsumer,
  cab: CabinetMedicine,
  courses: readonly Course[],
  today: string,
  now: string,
): Plan {
  const stored = courses.find(({ id }) => id === courseId);
  if (isPrn) {
    const firstDay = Math.max(0, daysBetween(today, stored?.startDateIso || today));
    return (days) => (days < firstDay + DAYS_AS_NEEDED ? 0 : Number.POSITIVE_INFINITY);
  }
  // Of a course that only another device knows.
  if (!stored) return () => dailyConsumption;
  const course = drawingOn(stored, cab);
  return (days) => {
    const dateIso = addDays(today, days);
    return generateSlotsForDate(course, dateIso, today, now, () => '')
      .filter(({ scheduledTimeIso }) => days > 0 || (scheduledTimeIso ?? '') >= now)
      .reduce((sum, slot) => sum + effectiveUnitsForDate(course, dateIso, slot.scheduledTimeIso), 0);
  };
}
