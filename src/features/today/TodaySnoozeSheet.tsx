import type { CoursesById } from '@/domain/dayProgress';
import type { IntakeSlot } from '@/domain/records/course';

export interface TodaySnoozeSheetProps {
  /** The sheet is open while there is one. */
  snoozeSlotId: string | null;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  medsById: CoursesById;
  today: string;
  nowTime: string;
  onReschedule: (slotId: string, timeHHmm: string, dateIso: string) => void;
  onOpenDetails: (slotId: string) => void;
  onClose: () => void;
}

export function TodaySnoozeSheet(_props: TodaySnoozeSheetProps) {
  return null;
}
