import { addDays, daysBetween, isoDayOfWeek, pad2, parseIsoDate } from '@/core/dates';
import type { MonthCursor } from '../todayTypes';

/** Shown when the date cannot be read. */
const FALLBACK_MONTH: MonthCursor = { year: 2026, month: 1 };

export function monthOf(dateIso: string): MonthCursor {
  const date = parseIsoDate(dateIso);
  return date ? { year: date.year, month: date.month } : FALLBACK_MONTH;
}

export function shiftMonth({ year, month }: MonthCursor, delta: number): MonthCursor {
  const months = year * 12 + (month - 1) + delta;
  return { year: Math.floor(months / 12), month: (months % 12) + 1 };
}

/** Gives the month's dates, after an empty cell (null) for each day of its first week that is not its own. */
export function listMonthDays({ year, month }: MonthCursor): (string | null)[] {
  const first = firstDayOf({ year, month });
  const next = firstDayOf(shiftMonth({ year, month }, 1));
  const before = Array.from({ length: isoDayOfWeek(first) - 1 }, () => null);
  return [...before, ...Array.from({ length: daysBetween(first, next) }, (_, day) => addDays(first, day))];
}

function firstDayOf({ year, month }: MonthCursor): string {
  return `${year}-${pad2(month)}-01`;
}
