import { pad2 } from '@/core/dates';
import type { ReminderSettings } from '@/domain/records/settings';

export type QuietEdge = 'start' | 'end';

/** Gives the times between which reminders make no sound, as "HH:mm". */
export function quietWindow(settings: ReminderSettings): Record<QuietEdge, string> {
  const { quietStartHour, quietStartMinute, quietEndHour, quietEndMinute } = settings;
  return {
    start: `${pad2(quietStartHour)}:${pad2(quietStartMinute)}`,
    end: `${pad2(quietEndHour)}:${pad2(quietEndMinute)}`,
  };
}

/** Gives what a picked time changes, or null when it is none. */
export function quietTimePatch(edge: QuietEdge, timeHHmm: string): Partial<ReminderSettings> | null {
  const [hour, minute] = timeHHmm.split(':').map(Number);
  if (!Number.isFinite(hour) || !Number.isFinite(minute)) return null;
  return edge === 'start'
    ? { quietStartHour: hour, quietStartMinute: minute }
    : { quietEndHour: hour, quietEndMinute: minute };
}
