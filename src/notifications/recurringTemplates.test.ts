import { beforeEach, describe, expect, test } from 'vitest';
import {
  addDays,
  daysBetween,
  isoDayOfWeek,
  localDateTimeToEpochMs,
  minutesToTime,
  timeToMinutes,
} from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { Course, ScheduleConfig } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { generateSlotsForDate } from '@/domain/schedule/slots';
import { createLargeFamily } from '../../tests/fixtures/largeFamily';
import { aCourse, aMember, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import { buildRecurringAlarmTemplates } from './recurringTemplates';
import type { RecurringAlarmTemplate } from './types';

const DAY_8 = addDays(FIRST_DAY, 8);

interface Family {
  settings?: Partial<ReminderSettings>;
  members?: FamilyMember[];
  courses: Course[];
  plannedThrough?: string;
}

function templatesFor({ settings, members = [aMember()], courses, plannedThrough }: Family) {
  return buildRecurringAlarmTemplates({
    currentUser: members[0],
    membersById: new Map(members.map((member) => [member.id, member])),
    medications: courses,
    settings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
    todayDateIso: FIRST_DAY,
    plannedThroughMillis: plannedThrough ? localDateTimeToEpochMs(plannedThrough, '21:30') : undefined,
  });
}

const templateOf = (course: Partial<Course>, settings?: Partial<ReminderSettings>) =>
  templatesFor({ courses: [aCourse(course)], settings })[0];

/** Reads a template as the device does: from its own fields alone. */
function timesOn(template: RecurringAlarmTemplate, dateIso: string): string[] {
  const { startDateIso, endDateIso, everyNDays = 1, takeDays = 1, pauseDays = 0, repeatCount = 0 } = template;
  const day = daysBetween(startDateIso, dateIso);
  if (day < 0 || (endDateIso && dateIso > endDateIso)) return [];
  const times = template.times.map(({ time }) => time).sort();
  switch (template.scheduleKind) {
    case 'DAILY':
      return template.daysOfWeek?.includes(isoDayOfWeek(dateIso)) ? times : [];
    case 'EVERY_N_DAYS':
      return day % everyNDays === 0 ? times : [];
    case 'COURSE': {
      const cycle = takeDays + pauseDays;
      const isOver = repeatCount > 0 && day >= repeatCount * cycle;
      return !isOver && day % cycle < takeDays ? times : [];
    }
    case 'EVERY_N_HOURS': {
      const first = timeToMinutes(template.startTime ?? '');
      const step = (template.intervalHours ?? 0) * 60;
      return Array.from({ length: 1440 }, (_, minute) => minute)
        .filter((minute) => day * 1440 + minute >= first && (day * 1440 + minute - first) % step === 0)
        .map(minutesToTime);
    }
  }
}

beforeEach(() => void syncI18nLocale('en'));

test('for months beyond the plan, a course rings at the minutes for which it plans its intakes', () => {
  const endDateIso = addDays(FIRST_DAY, 40);
  const cyclesOf = (
    takeDays: number,
    pauseDays: number,
    repeatCount: number | null,
    times: string[],
  ): ScheduleConfig => ({
    kind: 'COURSE',
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
    titrationSteps: [],
    ...{ takeDays, pauseDays, repeatCount, times },
  });
  const schedules: ScheduleConfig[] = [
    { kind: 'DAILY', daysOfWeek: [5, 1], times: ['21:00', '07:30', '21:00'] },
    { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '10:00', times: ['21:00', 'noon', '07:30'] },
    { kind: 'EVERY_N_DAYS', intervalDays: 5, time: '' },
    { kind: 'EVERY_N_HOURS', intervalHours: 7, startTime: '22:10' },
    { kind: 'EVERY_N_HOURS', intervalHours: 24, startTime: '' },
    cyclesOf(5, 2, 4, ['08:00']),
    cyclesOf(21, 7, null, ['20:00', '08:00']),
  ];
  const made = schedules.flatMap((schedule, index) => [
    aCourse({ id: `course_${index}`, schedule }),
    aCourse({ id: `ending_${index}`, schedule, endDateIso, startDateIso: addDays(FIRST_DAY, index) }),
  ]);
  const others = createLargeFamily({ slots: 1 }).medications;
  const courses = [...made, ...others.map((course) => ({ ...course, memberId: 'member_anna' }))];
  const templates = new Map(templatesFor({ courses }).map((template) => [template.medicationId, template]));
  expect(templates.size).toBeGreaterThan(made.length);

  for (const course of courses) {
    const template = templates.get(course.id);
    for (let ahead = 8; ahead < 100; ahead++) {
      const dateIso = addDays(FIRST_DAY, ahead);
      const planned = generateSlotsForDate(course, dateIso, FIRST_DAY, '12:00', () => '');
      const rung = template ? timesOn(template, dateIso) : [];
      expect([course.id, dateIso, rung]).toEqual([
        course.id,
        dateIso,
        planned.map((slot) => slot.scheduledTimeIso),
      ]);
    }
  }
});

test('a template has exactly the fields of its kind, in the order in which it is sent', () => {
  const [template] = templatesFor({
    courses: [
      aCourse({
        doseAmount: 1.5,
        schedule: {
          kind: 'DAILY',
          daysOfWeek: [1, 3],
          times: ['08:00', '20:00'],
          slotDoses: { '08:00': 2, '20:00': 0 },
        },
      }),
    ],
  });
  const expected: RecurringAlarmTemplate = {
    medicationId: 'course_paracetamol',
    memberId: 'member_anna',
    memberName: 'Anna',
    medicationName: 'Paracetamol',
    doseLabel: '1.5 tab.',
    mealLabel: 'Anytime',
    scheduleKind: 'DAILY',
    startDateIso: FIRST_DAY,
    endDateIso: null,
    times: [
      { time: '08:00', doseLabel: '2 tab.' },
      { time: '20:00', doseLabel: '1.5 tab.' },
    ],
    preReminderMinutes: 0,
    advanceMinutes: 0,
    repeatDelayMinutes: 10,
    repeatAlertsCount: 1,
    quietHoursEnabled: true,
    quietStartMinutes: 1320,
    quietEndMinutes: 480,
    overrideQuietHours: false,
    sound: 'SOFT_CHIME',
    systemSoundUri: null,
    vibrationEnabled: true,
    isSilent: false,
    privacyMasked: true,
    showFullScreenBanner: true,
    daysOfWeek: [1, 3],
  };
  expect(JSON.stringify(template)).toBe(JSON.stringify(expected));

  const kindFields = (schedule: ScheduleConfig) => Object.keys(templateOf({ schedule })).slice(24).join(' ');
  expect(kindFields({ kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '06:00' })).toBe(
    'intervalHours startTime',
  );
  expect(kindFields({ kind: 'EVERY_N_DAYS', intervalDays: 2, time: '06:00' })).toBe('everyNDays');
});

test.each<[settings: Partial<ReminderSettings>, expected: Partial<RecurringAlarmTemplate>]>([
  [
    { preReminderEnabled: true, preReminderMinutes: 30, advanceMinutes: 10 },
    { preReminderMinutes: 30, advanceMinutes: 0 },
  ],
  [{ advanceMinutes: 200 }, { preReminderMinutes: 0, advanceMinutes: 180 }],
  [{ advanceMinutes: 0.4 }, { advanceMinutes: 0 }],
  [{ advanceMinutes: -5 }, { advanceMinutes: 0 }],
  [{ repeatAfterMinutes: 0 }, { repeatDelayMinutes: 0, repeatAlertsCount: 0 }],
  [{ repeatAfterMinutes: null }, { repeatDelayMinutes: 0, repeatAlertsCount: 0 }],
  [{ sound: 'SILENT' }, { sound: 'SILENT', isSilent: true }],
])('the settings %o', (settings, expected) => expect(templateOf({}, settings)).toMatchObject(expected));

test.each([
  [0, 8],
  [30, 24],
  [2.7, 2],
  [0.5, 1],
])('every %d hours goes out as %i', (intervalHours, expected) => {
  const schedule: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours, startTime: '' };
  expect(templateOf({ schedule })).toMatchObject({
    intervalHours: expected,
    startTime: '08:00',
    times: [{ time: '08:00' }],
  });
});

describe('a course that changes', () => {
  const update = (effectiveDateIso: string, schedule: ScheduleConfig) => ({
    pendingUpdate: {
      effectiveDateIso,
      doseAmount: 3,
      unitsPerIntake: 3,
      schedule,
      startDateIso: effectiveDateIso,
    },
  });
  const evening: ScheduleConfig = { kind: 'DAILY', daysOfWeek: [1], times: ['20:00'] };

  test('is described as on the first day that the plan does not reach', () => {
    expect(templateOf(update(DAY_8, evening))).toMatchObject({
      startDateIso: DAY_8,
      doseLabel: '3 tab.',
      times: [{ time: '20:00', doseLabel: '3 tab.' }],
    });
    expect(templateOf(update(addDays(DAY_8, 1), evening))).toMatchObject({
      startDateIso: FIRST_DAY,
      doseLabel: '1 tab.',
    });
    expect(templateOf(update(DAY_8, { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }))).toBeUndefined();
  });

  test('keeps its present dose where a full plan ends before the change', () => {
    const titration = [1, 2].map((doseAmount) => ({ doseAmount, durationValue: 5, isCycles: false }));
    const schedule: ScheduleConfig = {
      kind: 'DAILY',
      daysOfWeek: [1],
      times: ['08:00'],
      titrationSteps: titration,
    };
    const doseWhenPlannedThrough = (plannedThrough?: string) =>
      templatesFor({ courses: [aCourse({ schedule })], plannedThrough })[0].doseLabel;
    expect(doseWhenPlannedThrough()).toBe('2 tab.');
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 3))).toBe('1 tab.');
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 4))).toBe('2 tab.');
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 400))).toBe('2 tab.');
  });
});

test('only running courses of those whom the user cares for have one, in their order', () => {
  const child = aMember({ id: 'member_mia', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const grown = aMember({ id: 'member_ivan', role: 'MEMBER_WITH_DEVICE' });
  const gone = aMember({ ...child, id: 'member_old', isArchived: true });
  const courses = [
    aCourse({ id: 'b', memberId: child.id }),
    aCourse({ id: 'a' }),
    aCourse({ id: 'paused', status: 'PAUSED' }),
    aCourse({ id: 'ended', status: 'COMPLETED' }),
    aCourse({ id: 'timeless', schedule: { kind: 'DAILY', daysOfWeek: [1], times: [] } }),
    aCourse({ id: 'newer', schedule: { kind: 'LUNAR' } as never }),
    aCourse({ id: 'damaged', schedule: null as never }),
    ...[grown.id, gone.id, 'member_unknown'].map((memberId) => aCourse({ id: memberId, memberId })),
  ];
  const members = [aMember(), child, grown, gone];
  expect(templatesFor({ members, courses }).map((template) => template.medicationId)).toEqual(['b', 'a']);
  expect(templatesFor({ members, courses, settings: { enabled: false } })).toEqual([]);
});
