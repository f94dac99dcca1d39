/*
 * Checks that the alarms raised from recurring templates match those the planner would have made
 * for the same weeks, then pins single fields, clamped values and the courses that get no
 * template. Data goes through `templatesFor`, which lays the given settings over the defaults and
 * builds with `FIRST_DAY` as today; `templateOf` cuts that down to one course. Unless a test says
 * where the plan ends, courses are described as on day 8, and the expected dates and doses hang on
 * that.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { addDays, localDateTimeToEpochMs } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { Course, ScheduleConfig } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { deterministicSlotId, generateSlotsForDate } from '@/domain/schedule/slots';
import { templateAlarmsBetween } from '@/platform/nativeModules/browserAlarm/templateAlarms';
import { createLargeFamily } from '../../tests/fixtures/largeFamily';
import { aCourse, aMember, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import { buildRecurringAlarmTemplates } from './recurringTemplates';
import { computeReminderPlan } from './reminderPlan';
import type { RecurringAlarmTemplate, ReminderAlarm } from './types';

/**
 * A full plan reaches seven days past today, and templates describe the day after: 7 + 1 = 8.
 */
const DAY_8 = addDays(FIRST_DAY, 8);

interface Family {
  settings?: Partial<ReminderSettings>;
  members?: FamilyMember[];
  courses: Course[];
  plannedThrough?: string;
}

/**
 * The first member is the current user, so the order of `members` matters.
 */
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

/**
 * Gives undefined where the course gets no template, which is how tests below tell that it was
 * left out.
 */
const templateOf = (course: Partial<Course>, settings?: Partial<ReminderSettings>) =>
  templatesFor({ courses: [aCourse(course)], settings })[0];

beforeEach(() => void syncI18nLocale('en'));

describe('beyond the plan', () => {
  const usualZone = process.env.TZ;
  afterEach(() => {
    process.env.TZ = usualZone;
  });

  const cycles = (
    takeDays: number,
    pauseDays: number,
    repeatCount: number | null,
    times: string[],
  ): ScheduleConfig => ({
    kind: 'COURSE',
    takeDays,
    pauseDays,
    repeatCount,
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
    times,
    titrationSteps: [],
  });
  // Weekdays and times stand out of order, 21:00 comes twice, one time has its own dose, 'noon' is
  // no clock time and 7 hours do not divide a day. Planner and device have to read all of this
  // alike, or the outlines below differ.
  const schedules: ScheduleConfig[] = [
    { kind: 'DAILY', daysOfWeek: [5, 1], times: ['21:00', '07:30', '21:00'], slotDoses: { '07:30': 2 } },
    { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '10:00', times: ['21:55', 'noon', '00:05'] },
    { kind: 'EVERY_N_DAYS', intervalDays: 5, time: '' },
    { kind: 'EVERY_N_HOURS', intervalHours: 7, startTime: '22:10' },
    { kind: 'EVERY_N_HOURS', intervalHours: 24, startTime: '' },
    cycles(5, 2, 4, ['08:00']),
    cycles(21, 7, null, ['20:00', '08:00']),
  ];
  const endDateIso = addDays(FIRST_DAY, 25);
  // Each schedule comes twice: open-ended, and with a start moved by its index and an end on day
  // 25, inside the compared weeks, where both sides have to fall silent.
  const made = schedules.flatMap((schedule, index) => [
    aCourse({ id: `course_${index}`, schedule, overrideQuietHours: index % 2 === 0 }),
    aCourse({ id: `ending_${index}`, schedule, endDateIso, startDateIso: addDays(FIRST_DAY, index) }),
  ]);
  // All go to the one member known to both sides; a course of an unknown member would get no
  // template.
  const others = createLargeFamily({ slots: 1 }).medications;
  const courses = [...made, ...others.map((course) => ({ ...course, memberId: 'member_anna' }))];

  // The clocks go forward on the 27th day.
  test.each<Partial<ReminderSettings>>([
    { preReminderEnabled: true, preReminderMinutes: 30, privacyLockscreenMasked: false },
    { advanceMinutes: 20, repeatAfterMinutes: 45, quietStartHour: 13, quietEndHour: 15 },
    { quietHoursEnabled: false, repeatAfterMinutes: null, sound: 'BELL', showFullScreenBanner: false },
  ])('the device raises the alarms that a plan of those weeks would have held: %o', (settings) => {
    // Has to be set before local times are turned into milliseconds. In a zone without a change of
    // clocks the test would pass without trying it.
    process.env.TZ = 'Europe/Berlin';
    const since = localDateTimeToEpochMs(addDays(FIRST_DAY, 8), '00:00');
    const until = localDateTimeToEpochMs(addDays(FIRST_DAY, 40), '00:00');
    // Days 7 to 40, one more on either side than the compared span, since an alarm may ring on
    // another day than its dose: with 20 minutes of advance, 00:05 rings at 23:45 the evening
    // before.
    const days = Array.from({ length: 34 }, (_, index) => addDays(FIRST_DAY, 7 + index));
    // The ids are made from course, day and time alone, so the templates can arrive at the same
    // ones without seeing these slots.
    const intakeSlots = courses.flatMap((course) =>
      days.flatMap((dateIso) =>
        generateSlotsForDate(course, dateIso, FIRST_DAY, '12:00', (time) =>
          deterministicSlotId(course.id, dateIso, time),
        ),
      ),
    );
    // Day 8 is taken as now, and no limit on pending alarms may cut the plan short.
    const { alarms } = computeReminderPlan({
      currentUser: aMember(),
      membersById: new Map([['member_anna', aMember()]]),
      medicationsById: new Map(courses.map((course) => [course.id, course])),
      intakeSlots,
      settings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
      nowMillis: since,
      horizonMs: until - since,
      maxPending: Number.POSITIVE_INFINITY,
    });
    const raised = templateAlarmsBetween(templatesFor({ courses, settings }), since, until, 'en');

    // One line for an alarm, sorted, so that order does not count but a missing, doubled or
    // shifted alarm does.
    const outline = (list: readonly (ReminderAlarm | (typeof raised)[number])[]) =>
      list
        .map((alarm) =>
          [
            new Date(alarm.triggerAtMillis).toISOString(),
            alarm.slotId,
            alarm.requestCode,
            alarm.sound,
            alarm.showFullScreenBanner,
            alarm.medicationName,
            alarm.title,
            alarm.body,
          ].join(' | '),
        )
        .sort();
    // Two empty lists would be equal as well.
    expect(alarms.length).toBeGreaterThan(1500);
    expect(outline(raised)).toEqual(outline(alarms));
  });
});

test('a template has exactly the fields of its kind, in the order in which it is sent', () => {
  // The 0 for 20:00 is not positive, so `doseOfTime` gives null and that time falls back on the
  // course's 1.5; 08:00 keeps its own 2.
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
  // Compared as strings because `toEqual` overlooks the order of keys.
  expect(JSON.stringify(template)).toBe(JSON.stringify(expected));

  // The first 24 keys are shared by all kinds, and the kind's own come last. Another shared field
  // has to raise this number, or it shows up here.
  const kindFields = (schedule: ScheduleConfig) => Object.keys(templateOf({ schedule })).slice(24).join(' ');
  expect(kindFields({ kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '06:00' })).toBe(
    'intervalHours startTime',
  );
  expect(kindFields({ kind: 'EVERY_N_DAYS', intervalDays: 2, time: '06:00' })).toBe('everyNDays');
});

// An enabled pre-reminder replaces the main advance, so 10 becomes 0 beside 30. Otherwise the
// advance is rounded and kept between 0 and 180: 200 gives 180, 0.4 and -5 give 0. Without a delay
// the count of repeats is 0 too.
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

// 0 is not positive and gives the default of 8. The others are rounded down, then held between 1
// and 24: 0.5 becomes 0 and is lifted to 1.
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
  // The new schedule takes effect and starts on the same day, so `startDateIso` tells which
  // version was described.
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
    // Day 9 lies after the day described, so the present schedule and dose still stand.
    expect(templateOf(update(addDays(DAY_8, 1), evening))).toMatchObject({
      startDateIso: FIRST_DAY,
      doseLabel: '1 tab.',
    });
    expect(templateOf(update(DAY_8, { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }))).toBeUndefined();
  });

  test('keeps its present dose where a full plan ends before the change', () => {
    // Five days at 1, then five at 2: the first step covers days 0 to 4, the second days 5 to 9.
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
    // Planned through day 3, the template describes day 4, the last of the first step; one day
    // more reaches day 5 and the second.
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 3))).toBe('1 tab.');
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 4))).toBe('2 tab.');
    // A longer plan counts as seven days, so this is day 8 again, not day 401.
    expect(doseWhenPlannedThrough(addDays(FIRST_DAY, 400))).toBe('2 tab.');
  });
});

test('a paused course that goes on by itself rings from that day on, unless only its first day tells its rhythm', () => {
  const everyThirdDay: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00' };
  const pausedUntil = (days: number, schedule?: ScheduleConfig) =>
    templateOf({
      status: 'PAUSED',
      autoResumeDateIso: addDays(FIRST_DAY, days),
      ...(schedule && { schedule }),
    })?.startDateIso;
  // A pause that ends on day 7 is over by day 8, so the course counts as running and keeps its
  // first day. From day 8 on, the resume date takes its place.
  expect(pausedUntil(7)).toBe(FIRST_DAY);
  expect(pausedUntil(8)).toBe(DAY_8);
  expect(pausedUntil(20)).toBe(addDays(FIRST_DAY, 20));
  expect(pausedUntil(7, everyThirdDay)).toBe(FIRST_DAY);
  expect(pausedUntil(8, everyThirdDay)).toBeUndefined();
});

test('a course whose time cannot be read rings at the usual one, as its planned intakes do', () => {
  const schedule: ScheduleConfig = { kind: 'EVERY_N_DAYS', intervalDays: 1, time: 900 as never };
  expect(templateOf({ schedule })?.times).toMatchObject([{ time: '09:00' }]);
});

test('only running courses of those whom the user cares for have one, in their order', () => {
  // The child has no device and is reminded through the user. The grown member has one, and the
  // third is archived, so neither gets a template.
  const child = aMember({ id: 'member_mia', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const grown = aMember({ id: 'member_ivan', role: 'MEMBER_WITH_DEVICE' });
  const gone = aMember({ ...child, id: 'member_old', isArchived: true });
  // 'b' stands before 'a' to show that nothing is sorted. `LUNAR` and the null schedule both end
  // in the default branch of `rhythmOf`; the kind is read with `?.`, or one damaged record would
  // throw and take all templates with it.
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
