import type { MonthCursor } from './todayTypes';

export interface TodayMonthCalendarModalProps {
  visible: boolean;
  monthCursor: MonthCursor;
  /** The month's dates, after an empty cell (null) for each weekday before the first. */
  monthDays: ReadonlyArray<string | null>;
  selectedDateIso: string;
  onShiftMonth: (delta: number) => void;
  onSelectDate: (dateIso: string) => void;
  onClose: () => void;
}

export function TodayMonthCalendarModal(_props: TodayMonthCalendarModalProps) {
  return null;
}
