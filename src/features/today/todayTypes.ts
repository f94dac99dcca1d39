import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';

/* What Today's screen works out of the family and hands to its parts. */

export type MembersById = ReadonlyMap<string, FamilyMember>;

/** A day's intakes by their time of day. One without a time stands in none. */
export interface DaySections {
  morning: IntakeSlot[];
  afternoon: IntakeSlot[];
  evening: IntakeSlot[];
}

/** A medicine of the cabinet that runs low. */
export interface LowStockMedicine {
  cab: CabinetMedicine;
  /** Units left. */
  rem: number;
  /** Who takes it, when someone does. */
  owner: FamilyMember | undefined;
  /** Whole days; null when nobody takes it regularly. */
  daysLeft: number | null;
}

export interface MonthCursor {
  year: number;
  /** 1 to 12. */
  month: number;
}

/** A nudge to a member's own device. */
export interface RemindRequest {
  targetMemberName: string;
  medicationName: string;
  slotId?: string;
}

/** What can be done with one intake. Each starts its action and returns at once. */
export interface IntakeHandlers {
  onOpenDetails: (slotId: string) => void;
  onMarkTaken: (slotId: string) => void;
  /** Asks for how long. */
  onSnooze: (slotId: string) => void;
  onSkip: (slotId: string) => void;
  onUndo: (slotId: string) => void;
  onRemind: (request: RemindRequest) => void;
}
