import { getCabinetActiveConsumers, isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { FamilySettings } from '@/domain/records/settings';
import type { LowStockMedicine } from '../todayTypes';

/** Nobody knows when a medicine taken as needed runs out. It may be needed this week. */
const DAYS_AS_NEEDED = 7;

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
    const days = stock.exactDaysLeft ?? DAYS_AS_NEEDED;
    if (!stock.isLow || days >= fewestDays) continue;
    const [consumer] = getCabinetActiveConsumers(cab, courses, members, today);
    if (!consumer) continue;
    fewestDays = days;
    first = {
      cab,
      rem: stock.remainingUnits,
      owner: members.find((member) => member.id === consumer.memberId),
      daysLeft: stock.daysLeft,
    };
  }
  return first;
}
