/** How a course repeats, in the order in which the wizard offers it. */
export const SCHEDULE_MODES = [
  'DAILY',
  'WEEKDAYS',
  'EVERY_N_DAYS',
  'EVERY_N_HOURS',
  'COURSE',
  'PRN',
] as const;

/** "WEEKDAYS" exists in the wizard only: it is stored as a daily schedule with the chosen days. */
export type ScheduleMode = (typeof SCHEDULE_MODES)[number];

/** The modes in which the dose can change by stages. */
const TITRATED_MODES: readonly ScheduleMode[] = ['DAILY', 'WEEKDAYS', 'COURSE'];

export function supportsTitration(mode: ScheduleMode): boolean {
  return TITRATED_MODES.includes(mode);
}

export const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/** What "on certain weekdays" means until days are chosen. */
const DEFAULT_WEEKDAYS = [1, 3, 5];

export function chosenWeekdays(daysOfWeek: readonly number[]): number[] {
  return daysOfWeek.length > 0 ? [...daysOfWeek] : DEFAULT_WEEKDAYS;
}
