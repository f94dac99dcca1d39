import type { CoursesById } from '@/domain/dayProgress';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { MembersById } from './todayTypes';

export interface TodayWeekPagerProps {
  selectedDateIso: string;
  today: string;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  medsById: CoursesById;
  membersById: MembersById;
  currentUser: FamilyMember | undefined;
  /** Whose intakes the dots tell of. */
  shownMemberIds: ReadonlySet<string>;
  onSelectDate: (dateIso: string) => void;
  onOpenMonth: () => void;
}

/** Chooses the day: by month, by week and by the strip of seven days. */
export function TodayWeekPager(_props: TodayWeekPagerProps) {
  return null;
}
