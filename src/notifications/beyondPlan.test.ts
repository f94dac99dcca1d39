import { expect, it } from 'vitest';
import { addDays } from '@/core/dates';
import type { Course } from '@/domain/records/course';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { deterministicSlotId, generateSlotsForDate } from '@/domain/schedule/slots';
import { templateAlarmsBetween } from '@/platform/nativeModules/browserAlarm/templateAlarms';
import { aCourse, aMember } from '../../tests/fixtures/smallFamily';
import { buildRecurringAlarmTemplates } from './recurringTemplates';
import { computeReminderAlarms } from './reminderPlan';

process.env.TZ = 'Europe/Berlin';

const TODAY = '2026-03-20';
const now = new Date(`${TODAY}T07:00`).getTime();
const DAY_MS = 86_400_000;
const anna = aMember();

const courses: Record<string, Partial<Course>> = {
  'on some weekdays': {
    schedule: { kind: 'DAILY', daysOfWeek: [1, 6, 7], times: ['00:05', '08:00', '21:30'] },
  },
  'every third day': { schedule: { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:15' } },
  'every seven hours': { schedule: { kind: 'EVERY_N_HOURS', intervalHours: 7, startTime: '06:30' } },
  'in cycles': {
    schedule: {
      kind: 'COURSE',
      takeDays: 3,
      pauseDays: 2,
      repeatCount: 6,
      times: ['12:00'],
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      titrationSteps: [],
    },
  },
  'until its end': {
    endDateIso: '2026-04-05',
    overrideQuietHours: true,
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['23:00'] },
  },
};

const settings: Record<string, Partial<ReminderSettings>> = {
  'with repeats': {},
  'announced, masked': { preReminderEnabled: true, preReminderMinutes: 30, privacyLockscreenMasked: true },
  'ahead of time': { advanceMinutes: 10, repeatAfterMinutes: null, quietHoursEnabled: false },
};

/**
 * The app plans a week of alarms. A module that goes on by itself must ring as the app would, were it opened: for
 * the same slots, with the same codes and words. The weeks hold a change to summer time.
 */
it.each(Object.keys(courses).flatMap((course) => Object.keys(settings).map((kind) => [course, kind])))(
  'reminds beyond the plan as the plan would: a course %s, %s',
  (courseName, settingsName) => {
    const course = aCourse({ startDateIso: '2026-03-10', ...courses[courseName] });
    const reminderSettings = { ...DEFAULT_REMINDER_SETTINGS, ...settings[settingsName] };
    const membersById = new Map([[anna.id, anna]]);

    const days = Array.from({ length: 28 }, (_, index) => addDays(TODAY, index));
    const planned = computeReminderAlarms({
      currentUser: anna,
      membersById,
      medicationsById: new Map([[course.id, course]]),
      intakeSlots: days.flatMap((day) =>
        generateSlotsForDate(course, day, TODAY, '07:00', (time) =>
          deterministicSlotId(course.id, day, time),
        ),
      ),
      careEvents: [],
      settings: reminderSettings,
      nowMillis: now,
      horizonMs: 26 * DAY_MS,
      maxPending: 1000,
    });
    const templates = buildRecurringAlarmTemplates({
      currentUser: anna,
      membersById,
      medications: [course],
      settings: reminderSettings,
      todayDateIso: TODAY,
    });

    const [since, until] = [now + 7 * DAY_MS, now + 26 * DAY_MS];
    const expected = planned.filter(({ triggerAtMillis }) => triggerAtMillis > since);
    const actual = templateAlarmsBetween(templates, since, until, 'en');
    const inOrder = (alarms: typeof actual) =>
      alarms
        .map(
          ({
            triggerAtMillis,
            slotId,
            requestCode,
            title,
            body,
            sound,
            medicationName,
            showFullScreenBanner,
          }) =>
            [
              new Date(triggerAtMillis).toString(),
              slotId,
              requestCode,
              title,
              body,
              sound,
              medicationName,
              showFullScreenBanner,
            ].join(' | '),
        )
        .sort();
    expect(expected.length).toBeGreaterThan(2);
    expect(inOrder(actual)).toEqual(inOrder(expected));
  },
);
