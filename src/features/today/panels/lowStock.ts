import { getCabinetActiveConsumers, isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { FamilySettings } from '@/domain/records/settings';
import type { LowStockMedicine } from '../todayTypes';

/** Finds the first medicine of the cabinet that runs low. */
export function findLowStockMedicine(
  viewer: FamilyMember | undefined,
  medicines: readonly CabinetMedicine[],
  courses: readonly Course[],
  members: readonly FamilyMember[],
  familySettings: Partial<FamilySettings> | undefined,
  today: string,
): LowStockMedicine | null {
  for (const cab of medicines) {
    if (cab.isArchived || !canViewerSeeCabinetMedicine(viewer, cab)) continue;
    const stock = isCabinetMedicineLowStock(cab, courses, familySettings, members, today);
    if (!stock.isLow) continue;
    const [consumer] = getCabinetActiveConsumers(cab, courses, members, today);
    return {
      cab,
      rem: stock.remainingUnits,
      owner: consumer && members.find((member) => member.id === consumer.memberId),
      daysLeft: stock.daysLeft,
    };
  }
  return null;
}
