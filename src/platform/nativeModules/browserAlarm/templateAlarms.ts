import { requestCodeForSlot } from '../requestCodes';
import type { AlarmTemplate, PageAlarm } from './alarmRecords';
import { type AlarmKind, alarmTexts, type PageLocale } from './alarmTexts';
import {
  dateIsoOf,
  dayNumberAt,
  dayNumberOf,
  instantOf,
  minuteOfDay,
  minutesAfter,
  timeHHmmOf,
  weekdayOf,
} from './localDays';

const MINUTES_PER_DAY = 1440;

/** Works out the alarms of running courses that are due after `since` and not after `until`. */
export function templateAlarmsBetween(
  templates: readonly AlarmTemplate[],
  since: number,
  until: number,
  locale: PageLocale,
): PageAlarm[] {
  if (until <= since) return [];
  // An alarm may ring on the day before its intake, or on the day after.
  const firstDay = dayNumberAt(since) - 1;
  const lastDay = dayNumberAt(until) + 1;
  return templates
    .flatMap((template) => {
      const alarms: PageAlarm[] = [];
      for (let day = firstDay; day <= lastDay; day++) {
        for (const intake of intakesOf(template, day))
          alarms.push(...alarmsOf(template, day, intake, locale));
      }
      return alarms;
    })
    .filter(({ triggerAtMillis }) => triggerAtMillis > since && triggerAtMillis <= until);
}

interface PlannedIntake {
  time: string;
  doseLabel: string;
}

function intakesOf(template: AlarmTemplate, dayNumber: number): PlannedIntake[] {
  const { startDateIso, endDateIso, times } = template;
  const day = dayNumber - dayNumberOf(startDateIso);
  if (!(day >= 0) || (endDateIso && dayNumber > dayNumberOf(endDateIso))) return [];

  switch (template.scheduleKind) {
    case 'DAILY':
      return template.daysOfWeek?.includes(weekdayOf(dayNumber)) ? times : [];
    case 'EVERY_N_DAYS':
      return day % Math.max(1, template.everyNDays ?? 1) === 0 ? times : [];
    case 'COURSE': {
      const { takeDays = 1, pauseDays = 0, repeatCount } = template;
      const cycle = Math.max(1, takeDays + pauseDays);
      const isOver = Boolean(repeatCount) && day >= cycle * Number(repeatCount);
      return !isOver && day % cycle < takeDays ? times : [];
    }
    case 'EVERY_N_HOURS':
      return hourlyIntakes(template, day);
    default:
      return [];
  }
}

/** One chain of intakes runs from the course's first on, across the midnights. */
function hourlyIntakes({ times: [first], intervalHours = 24 }: AlarmTemplate, day: number): PlannedIntake[] {
  if (!first) return [];
  const [hours, minutes] = first.time.split(':').map(Number);
  const start = hours * 60 + minutes;
  const step = Math.max(1, intervalHours) * 60;
  const midnight = day * MINUTES_PER_DAY;
  const intakes: PlannedIntake[] = [];
  let tick = start + Math.max(0, Math.ceil((midnight - start) / step)) * step;
  for (; tick < midnight + MINUTES_PER_DAY; tick += step) {
    intakes.push({ time: timeHHmmOf(tick - midnight), doseLabel: first.doseLabel });
  }
  return intakes;
}

function alarmsOf(
  template: AlarmTemplate,
  dayNumber: number,
  { time, doseLabel }: PlannedIntake,
  locale: PageLocale,
): PageAlarm[] {
  const dateIso = dateIsoOf(dayNumber);
  const base = instantOf(dayNumber, time);
  // The app gives the intake the same id once it plans that day.
  const slotId = `slot_${template.medicationId}_${dateIso}_${time.replace(/\D/g, '')}`;

  const alarmAt = (kind: AlarmKind, minutes: number): PageAlarm => {
    const triggerAtMillis = minutesAfter(base, minutes);
    const isSilent = template.isSilent || isQuiet(template, triggerAtMillis);
    return {
      requestCode: requestCodeForSlot(slotId, kind === 'repeat_1', kind === 'pre'),
      slotId,
      medicationId: template.medicationId,
      dateIso,
      triggerAtMillis,
      isRepeat: kind === 'repeat_1',
      isPreReminder: kind === 'pre',
      isSilent,
      sound: isSilent ? 'SILENT' : template.sound,
      vibrationEnabled: template.vibrationEnabled,
      showFullScreenBanner: kind !== 'pre' && template.showFullScreenBanner,
      doseLabel,
      mealLabel: template.mealLabel,
      memberName: template.memberName,
      scheduledTime: time,
      ...alarmTexts(locale, kind, template.privacyMasked, {
        medName: template.medicationName,
        dose: doseLabel,
        member: template.memberName,
        meal: template.mealLabel,
        time,
        mins: template.preReminderMinutes,
      }),
    };
  };

  const alarms = [alarmAt('primary', -template.advanceMinutes)];
  if (template.preReminderMinutes > 0) alarms.push(alarmAt('pre', -template.preReminderMinutes));
  if (template.repeatDelayMinutes > 0) alarms.push(alarmAt('repeat_1', template.repeatDelayMinutes));
  return alarms;
}

function isQuiet(template: AlarmTemplate, instant: number): boolean {
  if (!template.quietHoursEnabled || template.overrideQuietHours) return false;
  const { quietStartMinutes: start, quietEndMinutes: end } = template;
  const minute = minuteOfDay(instant);
  return start <= end ? minute >= start && minute < end : minute >= start || minute < end;
}
