import { tCore } from '@/core/texts';
import type { ScheduleConfig } from '@/domain/records/course';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { getEveryNDaysTimes } from '@/domain/schedule/slots';

/** Tells courses of one name apart: by their times, or how often they are taken. */
export function scheduleLabel(schedule: ScheduleConfig, lng: string): string {
  switch (schedule?.kind) {
    case 'DAILY':
    case 'COURSE':
      return distinctTimes(schedule.times).join(', ');
    case 'EVERY_N_DAYS':
      return getEveryNDaysTimes(schedule).join(', ');
    case 'EVERY_N_HOURS':
      return tCore('privacy.everyNHours', { ns: 'profile', lng, hours: schedule.intervalHours });
    default:
      return tCore('privacy.asNeeded', { ns: 'profile', lng });
  }
}
