import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { addDays, localDateTimeToEpochMs } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { damagedCopies } from '../../tests/fixtures/damagedCopies';
import { aCourse, aMember, aSlot, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import {
  ANDROID_MAX_PENDING_WINDOW,
  computeReminderPlan,
  isInQuietHours,
  resolveBoundaryFenceMillis,
} from './reminderPlan';
import { aCareEvent, outlineAlarms, type PlannedFamily, planFor } from './testing/planFor';

const NEXT_DAY = addDays(FIRST_DAY, 1);

beforeEach(() => void syncI18nLocale('en'));

describe('when it rings', () => {
  const ringing = (family: PlannedFamily) => outlineAlarms(planFor(family).alarms);
  const at = (time: string, overrides: Partial<IntakeSlot> = {}) =>
    aSlot({ scheduledTimeIso: time, ...overrides });

  test.each<[what: string, family: PlannedFamily, expected: string[]]>([
    [
      'an intake at its time and once more; quiet hours hush what rings in them',
      { slots: [at('21:55')] },
      ['3 21:55 primary', '3 22:05 repeat_1 -'],
    ],
    [
      'a course that must be heard at night sounds in quiet hours too',
      { slots: [at('21:55')], courses: [aCourse({ overrideQuietHours: true })] },
      ['3 21:55 primary', '3 22:05 repeat_1'],
    ],
    [
      'the first minute after the quiet hours sounds, the last one in them does not',
      { now: '05:00', settings: { preReminderEnabled: true, repeatAfterMinutes: 0 }, slots: [at('08:00')] },
      ['3 07:45 pre -', '3 08:00 primary'],
    ],
    [
      'an advance reminder leaves the main alarm at its time',
      {
        settings: { preReminderEnabled: true, preReminderMinutes: 30, advanceMinutes: 10 },
        slots: [at('09:00')],
      },
      ['3 08:30 pre', '3 09:00 primary', '3 09:10 repeat_1'],
    ],
    [
      'the main alarm in advance, the repeat still counted from the intake',
      { settings: { advanceMinutes: 5 }, slots: [at('09:00')] },
      ['3 08:55 primary', '3 09:10 repeat_1'],
    ],
    [
      'a negative advance is none; no repeat where it is off',
      { settings: { advanceMinutes: -5, repeatAfterMinutes: null }, slots: [at('09:00')] },
      ['3 09:00 primary'],
    ],
    [
      'a snoozed intake at its new time, not announced again',
      {
        settings: { preReminderEnabled: true },
        slots: [at('08:00', { status: 'SNOOZED', oneTimeOverrideTimeIso: '09:40' })],
      },
      ['3 09:40 snooze', '3 09:50 repeat_1'],
    ],
    [
      'what is snoozed past midnight rings on the next day',
      {
        settings: { quietHoursEnabled: false },
        slots: [
          at('23:50', {
            status: 'SNOOZED',
            oneTimeOverrideDateIso: NEXT_DAY,
            oneTimeOverrideTimeIso: '00:20',
          }),
        ],
      },
      ['4 00:20 snooze', '4 00:30 repeat_1'],
    ],
    [
      'alarms cross midnight in both directions',
      {
        settings: { preReminderEnabled: true, quietHoursEnabled: false },
        slots: [at('23:55'), at('00:05', { dateIso: NEXT_DAY })],
      },
      [
        '3 23:40 pre',
        '3 23:50 pre',
        '3 23:55 primary',
        '4 00:05 repeat_1',
        '4 00:05 primary',
        '4 00:15 repeat_1',
      ],
    ],
    [
      'an intake that is overdue for three minutes only rings once more',
      { now: '08:03', slots: [at('08:00', { status: 'DUE' })] },
      ['3 08:10 repeat_1'],
    ],
    [
      'not in this very minute, but at the very end of the week',
      {
        now: '08:00',
        settings: { repeatAfterMinutes: 0 },
        slots: [0, 7, 8].map((days) => at('08:00', { dateIso: addDays(FIRST_DAY, days) })),
      },
      ['10 08:00 primary'],
    ],
    [
      'an announcement within the week of an intake that is not',
      {
        now: '08:00',
        settings: { preReminderEnabled: true, preReminderMinutes: 180 },
        slots: [at('10:30', { dateIso: addDays(FIRST_DAY, 7) })],
      },
      ['10 07:30 pre -'],
    ],
    [
      'a paused course from the day on which it goes on by itself',
      {
        settings: { repeatAfterMinutes: 0 },
        courses: [
          aCourse({ status: 'PAUSED', autoResumeDateIso: addDays(FIRST_DAY, 5) }),
          aCourse({ id: 'later', status: 'PAUSED', autoResumeDateIso: addDays(FIRST_DAY, 9) }),
          aCourse({ id: 'ended', status: 'COMPLETED', autoResumeDateIso: FIRST_DAY }),
        ],
        // As another device may have left them.
        slots: [4, 5].map((days) =>
          at('08:00', {
            id: `slot_course_paracetamol_2025-03-0${3 + days}_0800`,
            dateIso: addDays(FIRST_DAY, days),
          }),
        ),
      },
      ['8 08:00 primary', '9 08:00 primary'],
    ],
    [
      'care events once, and announced; their own time decides about the quiet hours',
      {
        now: '05:00',
        settings: { preReminderEnabled: true },
        events: [aCareEvent({ timeIso: '08:00' }), aCareEvent({ timeIso: '23:00' })],
      },
      ['3 07:45 pre', '3 08:00 primary', '3 22:45 pre -', '3 23:00 primary -'],
    ],
    ['nothing with reminders off', { settings: { enabled: false }, slots: [at('09:00')] }, []],
    [
      'without a sound all day when the chosen one is none',
      { settings: { sound: 'SILENT', repeatAfterMinutes: 0 }, slots: [at('09:00')] },
      ['3 09:00 primary -'],
    ],
  ])('%s', (_, family, expected) => expect(ringing(family)).toEqual(expected));

  test('only what is still awaited, of courses that run, for those whom the user cares for', () => {
    const grown = aMember({ id: 'member_ivan', role: 'MEMBER_WITH_DEVICE' });
    const child = aMember({ id: 'member_mia', role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
    const gone = aMember({ id: 'member_old', role: 'CHILD_NO_DEVICE', isArchived: true });
    const paused = aCourse({ id: 'course_paused', status: 'PAUSED' });
    const { alarms } = planFor({
      settings: { repeatAfterMinutes: 0 },
      members: [aMember(), grown, child, gone],
      courses: [aCourse(), paused],
      slots: [
        at('09:01', { memberId: child.id }),
        at('09:02', { memberId: grown.id }),
        at('09:03', { memberId: gone.id }),
        at('09:04', { memberId: 'member_unknown' }),
        at('09:05', { medicationId: paused.id }),
        at('09:06', { medicationId: 'course_unknown' }),
        at('09:07', { status: 'TAKEN' }),
        at('09:08', { status: 'MISSED' }),
        aSlot({ scheduledTimeIso: null, status: 'PRN' }),
        aSlot({ scheduledTimeIso: null }),
      ],
      events: [
        aCareEvent({ timeIso: '09:11', memberId: grown.id }),
        aCareEvent({ timeIso: '09:12', memberId: grown.id, responsibleId: grown.id }),
        aCareEvent({ timeIso: '09:13', status: 'DONE' }),
        aCareEvent({ timeIso: '' }),
      ],
    });
    expect(outlineAlarms(alarms)).toEqual(['3 09:01 primary', '3 09:11 primary']);
  });

  test.each([
    [{ preReminderMinutes: 0 }, 1],
    [{ preReminderMinutes: 2.5 }, 3],
    [{ preReminderMinutes: 240 }, 180],
    [{ preReminderMinutes: undefined, advanceMinutes: 20 }, 20],
    [{ preReminderMinutes: undefined, advanceMinutes: 0 }, 15],
  ])('%o announces %i minutes ahead', (settings, minutes) => {
    const { alarms } = planFor({ settings: { ...settings, preReminderEnabled: true }, slots: [at('20:00')] });
    expect(alarms[0]).toMatchObject({ alarmKind: 'pre', offsetMinutes: -minutes });
  });
});

describe('when the clocks change', () => {
  const usualZone = process.env.TZ;
  afterEach(() => {
    process.env.TZ = usualZone;
  });

  test.each([
    // The night from 29 to 30 March 2025 has no 02:30; on 26 October it comes twice.
    ['2025-03-29', ['02:30', '08:00'], ['01:30:00.000Z', '06:00:00.000Z']],
    ['2025-10-25', ['02:30', '08:00'], ['00:30:00.000Z', '07:00:00.000Z']],
  ])('in the night after %s intakes keep their time of day', (dateIso, times, expected) => {
    process.env.TZ = 'Europe/Berlin';
    const nextDate = addDays(dateIso, 1);
    const { alarms } = computeReminderPlan({
      currentUser: aMember(),
      membersById: new Map([['member_anna', aMember()]]),
      medicationsById: new Map([['course_paracetamol', aCourse()]]),
      intakeSlots: times.map((time) => aSlot({ dateIso: nextDate, scheduledTimeIso: time })),
      settings: { ...DEFAULT_REMINDER_SETTINGS, repeatAfterMinutes: 0 },
      nowMillis: localDateTimeToEpochMs(dateIso, '20:00'),
    });
    expect(alarms.map((alarm) => new Date(alarm.triggerAtMillis).toISOString())).toEqual(
      expected.map((time) => `${nextDate}T${time}`),
    );
  });
});

test.each<[start: string, end: string, cases: Record<string, boolean>]>([
  ['22:00', '08:00', { '21:59': false, '22:00': true, '00:00': true, '07:59': true, '08:00': false }],
  ['13:00', '15:00', { '12:59': false, '13:00': true, '14:59': true, '15:00': false, '23:00': false }],
  ['09:00', '09:00', { '08:59': false, '09:00': false, '09:01': false }],
])('quiet from %s to %s', (start, end, cases) => {
  const [quietStartHour, quietStartMinute] = start.split(':').map(Number);
  const [quietEndHour, quietEndMinute] = end.split(':').map(Number);
  const settings: ReminderSettings = {
    ...DEFAULT_REMINDER_SETTINGS,
    ...{ quietStartHour, quietStartMinute, quietEndHour, quietEndMinute },
  };
  for (const [time, expected] of Object.entries(cases)) {
    expect([time, isInQuietHours(time, settings)]).toEqual([time, expected]);
    expect(isInQuietHours(time, { ...settings, quietHoursEnabled: false })).toBe(false);
  }
});

describe('the cut', () => {
  const ringAt = (...minutes: number[]) => minutes.map((minute) => ({ triggerAtMillis: minute * 60_000 }));

  test.each([
    ['all fit', ringAt(1, 2), 2, 2, 9 * 60_000],
    ['between two instants', ringAt(1, 2, 3), 2, 2, 2 * 60_000],
    ['within one instant, which the templates take over', ringAt(1, 2, 2), 2, 2, 2 * 60_000 - 1],
    ['at the beginning of time', ringAt(0, 0), 1, 1, 0],
  ])('%s', (_, alarms, cap, kept, plannedThrough) => {
    expect(resolveBoundaryFenceMillis(alarms, cap, 9 * 60_000)).toEqual({
      alarms: alarms.slice(0, kept),
      plannedThroughMillis: plannedThrough,
    });
  });

  test('a full week keeps its earliest alarms, and every one up to the fence', () => {
    const times = Array.from({ length: 12 }, (_, i) => `${String(8 + i).padStart(2, '0')}:00`);
    const slots = Array.from({ length: 7 }, (_, day) => addDays(FIRST_DAY, day)).flatMap((dateIso) =>
      times.map((scheduledTimeIso) => aSlot({ dateIso, scheduledTimeIso })),
    );
    const whole = planFor({ slots, maxPending: 1000 });
    const cut = planFor({ slots, maxPending: ANDROID_MAX_PENDING_WINDOW });
    expect(whole.alarms).toHaveLength(7 * 12 * 2);
    expect(whole.plannedThroughMillis).toBe(localDateTimeToEpochMs(addDays(FIRST_DAY, 7), '07:00'));
    expect(cut.alarms).toEqual(whole.alarms.slice(0, 160));
    expect(cut.plannedThroughMillis).toBe(cut.alarms[159].triggerAtMillis);
  });
});

test('one damaged record does not silence the others', () => {
  const good = aSlot({ scheduledTimeIso: '11:11' });
  const expectGoodToRing = (family: PlannedFamily) =>
    expect(outlineAlarms(planFor({ ...family, slots: [...(family.slots ?? []), good] }).alarms)).toContain(
      '3 11:11 primary',
    );

  const slot = aSlot({ scheduledTimeIso: '09:00', actualDoseAmount: null, oneTimeOverrideDateIso: null });
  for (const damaged of damagedCopies(slot)) expectGoodToRing({ slots: [damaged] });
  for (const damaged of damagedCopies(aCareEvent({ notes: '' }))) expectGoodToRing({ events: [damaged] });

  const course = aCourse({ id: 'course_other', pendingUpdate: null });
  const schedules = damagedCopies({ ...course.schedule, titrationSteps: [], slotDoses: {} });
  const slots = [aSlot({ medicationId: course.id })];
  for (const damaged of [
    ...damagedCopies(course),
    ...damagedCopies(aCourse({ ...course, status: 'PAUSED', autoResumeDateIso: FIRST_DAY })),
    ...schedules.map((schedule) => ({ ...course, schedule: schedule as Course['schedule'] })),
  ]) {
    expectGoodToRing({ courses: [damaged, aCourse()], slots });
  }
});
