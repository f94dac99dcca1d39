import { expect, test, vi } from 'vitest';
import { addDays } from '@/core/dates';
import { createRandom, pickFrom, wholeBetween } from '../../../tests/fixtures/random';
import { aCourse, aSlot } from '../../../tests/fixtures/smallFamily';
import type { Course, CycleSchedule, IntakeSlot, ScheduleConfig } from '../records/course';
import {
  deterministicSlotId,
  findNextCourseOccurrence,
  generateSlotsForDate,
  getEveryNDaysTimes,
  isCourseTakingDay,
  previewCourseNext30Days,
} from './slots';

const START = '2024-01-10';
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const CYCLE: CycleSchedule = {
  kind: 'COURSE',
  takeDays: 21,
  pauseDays: 7,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['09:00'],
  titrationSteps: [],
};

function courseOf(schedule: ScheduleConfig, overrides: Partial<Course> = {}): Course {
  return aCourse({ id: 'c1', schedule, startDateIso: START, ...overrides });
}

function slotsOn(course: Course, dateIso: string, today = '2000-01-01', now = '00:00', taken?: IntakeSlot[]) {
  return generateSlotsForDate(
    course,
    dateIso,
    today,
    now,
    (time) => deterministicSlotId('c1', dateIso, time),
    taken,
  );
}

function timesOn(course: Course, dateIso: string): string[] {
  return slotsOn(course, dateIso).map((slot) => slot.scheduledTimeIso ?? 'PRN');
}

function takenOn(...dates: string[]): IntakeSlot[] {
  return dates.map((dateIso) => aSlot({ medicationId: 'c1', dateIso, status: 'TAKEN' }));
}

/** Counts the year's intakes by walking through it, as somebody with a calendar and a pencil would. */
function walkTheYear(schedule: ScheduleConfig): string[] {
  const first = Date.UTC(2024, 0, 10);
  const day = 86_400_000;
  const end = first + 366 * day;
  const intakes: string[] = [];
  const note = (instant: number) => intakes.push(new Date(instant).toISOString().slice(0, 16));
  const noteTimes = (midnight: number, times: readonly string[]) => {
    for (const time of times) note(midnight + Date.parse(`1970-01-01T${time}Z`));
  };
  switch (schedule.kind) {
    case 'DAILY':
      for (let date = first; date < end; date += day) {
        if (schedule.daysOfWeek.includes(new Date(date).getUTCDay() || 7)) noteTimes(date, schedule.times);
      }
      break;
    case 'EVERY_N_DAYS':
      for (let date = first; date < end; date += schedule.intervalDays * day)
        noteTimes(date, schedule.times ?? []);
      break;
    case 'EVERY_N_HOURS': {
      const start = first + Date.parse(`1970-01-01T${schedule.startTime}Z`);
      for (let tick = start; tick < end; tick += schedule.intervalHours * 3_600_000) note(tick);
      break;
    }
    case 'COURSE': {
      let date = first;
      for (let cycle = 0; date < end && cycle !== schedule.repeatCount; cycle++) {
        for (let taken = 0; taken < schedule.takeDays && date < end; taken++, date += day) {
          noteTimes(date, schedule.times);
        }
        date += schedule.pauseDays * day;
      }
      break;
    }
  }
  return intakes.sort();
}

test('courses of every kind plan the right intakes for a leap year ahead', () => {
  const random = createRandom(1);
  const someTimes = () => ['21:30', '08:00', '00:00', '23:59', '13:15'].filter(() => random() < 0.5);
  for (let round = 0; round < 60; round++) {
    const times = ['07:45', ...someTimes()];
    const schedules: ScheduleConfig[] = [
      { kind: 'DAILY', daysOfWeek: EVERY_DAY.filter(() => random() < 0.6), times },
      { kind: 'EVERY_N_DAYS', intervalDays: wholeBetween(random, 1, 40), time: '09:00', times },
      {
        kind: 'EVERY_N_HOURS',
        intervalHours: pickFrom(random, [1, 1.5, 2, 3, 4, 5, 6, 7, 8, 11, 12, 17, 24]),
        startTime: times[times.length - 1],
      },
      {
        ...CYCLE,
        takeDays: wholeBetween(random, 1, 30),
        pauseDays: wholeBetween(random, 0, 14),
        repeatCount: pickFrom(random, [null, 1, 2, 7]),
        times,
      },
    ];
    for (const schedule of schedules) {
      const course = courseOf(schedule);
      const planned: string[] = [];
      for (let ahead = -3; ahead < 366; ahead++) {
        const dateIso = addDays(START, ahead);
        planned.push(...timesOn(course, dateIso).map((time) => `${dateIso}T${time}`));
      }
      expect(planned, JSON.stringify(schedule)).toEqual(walkTheYear(schedule));
    }
  }
});

test('a slot of today is due from a quarter of an hour before its time; other days only plan', () => {
  const course = courseOf({
    kind: 'DAILY',
    daysOfWeek: EVERY_DAY,
    times: ['20:00', '08:16', '08:15', '07:00'],
  });
  const statuses = (today: string) =>
    slotsOn(course, START, today, '08:00').map((slot) => `${slot.scheduledTimeIso} ${slot.status}`);
  expect(statuses(START)).toEqual(['07:00 DUE', '08:15 DUE', '08:16 UPCOMING', '20:00 UPCOMING']);
  expect(statuses(addDays(START, 1)).every((text) => text.endsWith('UPCOMING'))).toBe(true);
  expect(slotsOn(course, START, START, '06:50')[0]).toEqual({
    id: 'slot_c1_2024-01-10_0700',
    medicationId: 'c1',
    memberId: 'member_anna',
    dateIso: START,
    scheduledTimeIso: '07:00',
    status: 'DUE',
  });
});

test('only active courses plan, from their first day to their last', () => {
  const schedule: ScheduleConfig = { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00'] };
  const course = courseOf(schedule, { endDateIso: '2024-01-12' });
  expect([-1, 0, 2, 3].map((day) => timesOn(course, addDays(START, day)).length)).toEqual([0, 1, 1, 0]);
  for (const status of ['PAUSED', 'COMPLETED', 'ARCHIVED'] as const) {
    expect(timesOn(courseOf(schedule, { status }), START)).toEqual([]);
  }
});

test('an as-needed course, and one of an unknown kind, has a placeholder today and nothing else', () => {
  const newer: ScheduleConfig = JSON.parse('{"kind":"MOON_PHASE"}');
  for (const schedule of [{ kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } as const, newer]) {
    const course = courseOf(schedule);
    expect(slotsOn(course, START, START, '08:00')).toMatchObject([{ scheduledTimeIso: null, status: 'PRN' }]);
    expect(slotsOn(course, addDays(START, 1), START, '08:00')).toEqual([]);
  }
});

test.each<[name: string, schedule: ScheduleConfig, times: string[]]>([
  ['a time stored twice', { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00', '08:00'] }, ['08:00']],
  ['hours above a day', { kind: 'EVERY_N_HOURS', intervalHours: 30, startTime: '08:00' }, ['08:00']],
  ['missing hours', JSON.parse('{"kind":"EVERY_N_HOURS"}'), ['00:00', '08:00', '16:00']],
  ['no interval', { kind: 'EVERY_N_DAYS', intervalDays: 0, time: '', times: ['8:00'] }, ['09:00']],
  ['missing lists', JSON.parse('{"kind":"DAILY"}'), []],
  ['a missing cycle', JSON.parse('{"kind":"COURSE","times":["10:00"]}'), ['10:00']],
])('%s gives a usable day', (_name, schedule, times) => {
  expect(timesOn(courseOf(schedule), addDays(START, 1))).toEqual(times);
});

test('half-hourly intakes are hourly ones, at most 24 a day', () => {
  const course = courseOf({ kind: 'EVERY_N_HOURS', intervalHours: 0.5, startTime: '00:00' });
  expect(timesOn(course, START)).toHaveLength(24);
});

test('the times of an every-few-days schedule replace its single time', () => {
  const schedule = { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '10:00' } as const;
  expect(getEveryNDaysTimes({ ...schedule, times: ['20:00', '8:00', '08:00', '20:00'] })).toEqual([
    '08:00',
    '20:00',
  ]);
  expect(getEveryNDaysTimes({ ...schedule, times: ['8:00'] })).toEqual(['10:00']);
});

test('plans are the same in every time zone, and clocks that change change nothing', () => {
  const schedule: ScheduleConfig = { kind: 'EVERY_N_HOURS', intervalHours: 5, startTime: '02:30' };
  const plans = ['Pacific/Kiritimati', 'Europe/Berlin', 'America/St_Johns', 'Pacific/Pago_Pago'].map(
    (zone) => {
      vi.stubEnv('TZ', zone);
      return JSON.stringify(previewCourseNext30Days(courseOf(schedule), '2024-03-05'));
    },
  );
  vi.unstubAllEnvs();
  expect(JSON.parse(plans[0])).toHaveLength(30);
  expect(new Set(plans).size).toBe(1);
});

test('a pending update takes over on its day, and counts from its own start', () => {
  const course = courseOf(
    { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00'] },
    {
      pendingUpdate: {
        effectiveDateIso: '2024-01-13',
        startDateIso: '2024-01-13',
        doseAmount: 2,
        unitsPerIntake: 2,
        schedule: { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '21:00' },
      },
    },
  );
  const days = [2, 3, 4, 5, 6].map((day) => timesOn(course, addDays(START, day)));
  expect(days).toEqual([['08:00'], ['21:00'], [], [], ['21:00']]);
  expect(previewCourseNext30Days(course, '2024-01-12').slice(0, 2)).toEqual([
    { dateIso: '2024-01-12', times: ['08:00'], doseAmount: 1 },
    { dateIso: '2024-01-13', times: ['21:00'], doseAmount: 2 },
  ]);
});

test('a pause reckoned from the intakes begins after the last one taken', () => {
  const schedule: CycleSchedule = {
    ...CYCLE,
    takeDays: 3,
    pauseDays: 2,
    pauseStartMode: 'FROM_ACTUAL_INTAKE',
  };
  const days = (taken: IntakeSlot[], today?: string) =>
    [0, 1, 2, 3, 4, 5, 6, 7].map((day) =>
      isCourseTakingDay(schedule, START, addDays(START, day), taken, today) ? 'x' : '-',
    );
  expect(days([]).join('')).toBe('xxx--xxx');
  expect(days(takenOn(START, addDays(START, 1))).join('')).toBe('xxx-xxx-');
  // An intake during the pause moves nothing.
  expect(days(takenOn(START, addDays(START, 2), addDays(START, 3))).join('')).toBe('xxx--xxx');
  // The last day is still to come, so its intake isn't missing yet.
  expect(days(takenOn(START, addDays(START, 1)), addDays(START, 2)).join('')).toBe('xxx--xxx');
  expect(days(takenOn(START, addDays(START, 1)), addDays(START, 3)).join('')).toBe('xxx-xxx-');
});

test('the days planned ahead of a running cycle keep its whole pause, however the intakes go', () => {
  const course = courseOf({ ...CYCLE, pauseStartMode: 'FROM_ACTUAL_INTAKE' });
  const planned = new Set<string>();
  let taken: IntakeSlot[] = [];
  for (let day = 0; day < 28; day++) {
    const today = addDays(START, day);
    for (let ahead = 0; ahead < 8; ahead++) {
      const dateIso = addDays(today, ahead);
      if (slotsOn(course, dateIso, today, '08:00', taken).length > 0) planned.add(dateIso);
    }
    if (day < 21) taken = [...taken, ...takenOn(today)];
  }
  const pauseDays = [21, 22, 23, 24, 25, 26, 27].map((day) => addDays(START, day));
  expect(pauseDays.filter((dateIso) => planned.has(dateIso))).toEqual([]);
  expect(planned.has(addDays(START, 28))).toBe(true);
});

test.each<[now: string | undefined, times: string[], expected: unknown]>([
  ['09:00', ['08:45', '20:00'], { dateIso: START, timeIso: '08:45', daysAhead: 0 }],
  ['09:20', ['08:45', '20:00'], { dateIso: START, timeIso: '20:00', daysAhead: 0 }],
  ['09:00', ['08:00'], { dateIso: '2024-01-11', timeIso: '08:00', daysAhead: 1 }],
  [undefined, ['00:10'], { dateIso: START, timeIso: '00:10', daysAhead: 0 }],
  ['09:00', [], null],
])('at %s the next intake of %j is %j', (now, times, expected) => {
  const course = courseOf({ kind: 'DAILY', daysOfWeek: EVERY_DAY, times });
  expect(findNextCourseOccurrence(course, START, now)).toEqual(expected);
});

test('ids of planned slots are made of course, date and time', () => {
  expect(deterministicSlotId('course_1a2b3c4d', '2024-03-05', '08:30')).toBe(
    'slot_course_1a2b3c4d_2024-03-05_0830',
  );
  expect(deterministicSlotId('c1', '2024-03-05', null)).toBe('slot_c1_2024-03-05_0000');
  expect(deterministicSlotId('c1', '2024-03-05', 'soon')).toBe('slot_c1_2024-03-05_0000');
});
