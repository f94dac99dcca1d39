import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { addDays, localDateTimeToEpochMs, nowTimeHHmm, todayIso } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { damagedCopies } from '../../tests/fixtures/damagedCopies';
import { aCourse, aMember, aSlot, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import {
  ANDROID_MAX_PENDING_WINDOW,
  computeReminderPlan,
  isInQuietHours,
  resolveBoundaryFenceMillis,
} from './reminderPlan';
import type { ReminderAlarm } from './types';

const NEXT_DAY = addDays(FIRST_DAY, 1);

interface Family {
  now?: string;
  settings?: Partial<ReminderSettings>;
  members?: FamilyMember[];
  courses?: Course[];
  slots?: IntakeSlot[];
  events?: CareEvent[];
  maxPending?: number;
}

function planFor({
  now = '07:00',
  settings,
  members = [aMember()],
  courses = [aCourse()],
  slots = [],
  events,
  maxPending,
}: Family) {
  return computeReminderPlan({
    currentUser: members[0],
    membersById: new Map(members.map((member) => [member.id, member])),
    medicationsById: new Map(courses.map((course) => [course.id, course])),
    intakeSlots: slots,
    careEvents: events,
    settings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
    nowMillis: localDateTimeToEpochMs(FIRST_DAY, now),
    maxPending,
  });
}

/** "3 08:00 primary": the day of March, the time and the kind; a silent one ends in "-". */
function outline(alarms: readonly ReminderAlarm[]): string[] {
  return alarms.map(({ triggerAtMillis, alarmKind, isSilent }) => {
    const day = Number(todayIso(triggerAtMillis).slice(-2));
    return `${day} ${nowTimeHHmm(triggerAtMillis)} ${alarmKind}${isSilent ? ' -' : ''}`;
  });
}

function aCareEvent(overrides: Partial<CareEvent> = {}): CareEvent {
  return {
    id: 'care_x7p4w2n8',
    type: 'VET_VISIT',
    title: 'Check-up',
    memberId: 'member_anna',
    responsibleId: 'member_anna',
    dateIso: FIRST_DAY,
    timeIso: '12:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 0,
    ...overrides,
  };
}

beforeEach(() => void syncI18nLocale('en'));

describe('when it rings', () => {
  const ringing = (family: Family) => outline(planFor(family).alarms);
  const at = (time: string, overrides: Partial<IntakeSlot> = {}) =>
    aSlot({ scheduledTimeIso: time, ...overrides });

  test.each<[what: string, family: Family, expected: string[]]>([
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
    expect(outline(alarms)).toEqual(['3 09:01 primary', '3 09:11 primary']);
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

describe('what it says', () => {
  const course = aCourse({ name: 'Paracetamol', doseAmount: 0.5, mealRelation: 'AFTER_MEAL' });
  const day: Family = {
    settings: { preReminderEnabled: true, privacyLockscreenMasked: false },
    courses: [course],
    slots: [
      aSlot({ scheduledTimeIso: '09:00' }),
      aSlot({ scheduledTimeIso: '10:00', status: 'SNOOZED', oneTimeOverrideTimeIso: '10:30' }),
    ],
    events: [
      aCareEvent({ timeIso: '12:00', notes: 'Bring the passport' }),
      aCareEvent({ timeIso: '13:00', repeatDays: 14 }),
    ],
  };
  const said = (family: Family) => planFor(family).alarms.map(({ title, body }) => `${title} | ${body}`);

  test.each<[LocaleCode, string[]]>([
    [
      'en',
      [
        'Upcoming in 15 min · Paracetamol | 0.5 tab. · Anna · at 09:00',
        'Paracetamol · 0.5 tab. | Anna · 09:00 · After meal',
        'Paracetamol · 0.5 tab. | Anna · 09:00 (repeat)',
        'Paracetamol · 0.5 tab. | Anna · 10:30 · After meal',
        'Paracetamol · 0.5 tab. | Anna · 10:30 (repeat)',
        'Upcoming in 15 min · Check-up | Anna · Vet visit · at 12:00',
        'Check-up · Anna | Vet visit · 12:00 · Bring the passport',
        'Upcoming in 15 min · Check-up | Anna · Vet visit · at 13:00',
        'Check-up · Anna | Vet visit · 13:00',
      ],
    ],
    [
      'ru',
      [
        'Через 15 мин · Paracetamol | 0,5 таб. · Anna · в 09:00',
        'Paracetamol · 0,5 таб. | Anna · 09:00 · После еды',
        'Paracetamol · 0,5 таб. | Anna · 09:00 (повтор)',
        'Paracetamol · 0,5 таб. | Anna · 10:30 · После еды',
        'Paracetamol · 0,5 таб. | Anna · 10:30 (повтор)',
        'Через 15 мин · Check-up | Anna · Визит к ветеринару · в 12:00',
        'Check-up · Anna | Визит к ветеринару · 12:00 · Bring the passport',
        'Через 15 мин · Check-up | Anna · Визит к ветеринару · в 13:00',
        'Check-up · Anna | Визит к ветеринару · 13:00',
      ],
    ],
    [
      'be',
      [
        'Праз 15 хв · Paracetamol | 0,5 таб. · Anna · у 09:00',
        'Paracetamol · 0,5 таб. | Anna · 09:00 · Пасля яды',
        'Paracetamol · 0,5 таб. | Anna · 09:00 (паўтор)',
        'Paracetamol · 0,5 таб. | Anna · 10:30 · Пасля яды',
        'Paracetamol · 0,5 таб. | Anna · 10:30 (паўтор)',
        'Праз 15 хв · Check-up | Anna · Візіт да ветэрынара · у 12:00',
        'Check-up · Anna | Візіт да ветэрынара · 12:00 · Bring the passport',
        'Праз 15 хв · Check-up | Anna · Візіт да ветэрынара · у 13:00',
        'Check-up · Anna | Візіт да ветэрынара · 13:00',
      ],
    ],
    [
      'kk',
      [
        '15 минуттан кейін · Paracetamol | 0,5 таб. · Anna · 09:00',
        'Paracetamol · 0,5 таб. | Anna · 09:00 · Тамақтан кейін',
        'Paracetamol · 0,5 таб. | Anna · 09:00 (қайталау)',
        'Paracetamol · 0,5 таб. | Anna · 10:30 · Тамақтан кейін',
        'Paracetamol · 0,5 таб. | Anna · 10:30 (қайталау)',
        '15 минуттан кейін · Check-up | Anna · Ветеринарға бару · 12:00',
        'Check-up · Anna | Ветеринарға бару · 12:00 · Bring the passport',
        '15 минуттан кейін · Check-up | Anna · Ветеринарға бару · 13:00',
        'Check-up · Anna | Ветеринарға бару · 13:00',
      ],
    ],
  ])('in %s', (locale, expected) => {
    syncI18nLocale(locale);
    expect(said(day)).toEqual(expected);
  });

  test('masked, it names neither medicine nor person', () => {
    const masked = { ...day, settings: { ...day.settings, privacyLockscreenMasked: true } };
    expect(said(masked)).toEqual([
      'Kalvio · Upcoming dose (in 15 min) | Scheduled for 09:00',
      'Kalvio · Dose time | Time for your scheduled dose · 09:00',
      'Kalvio · Dose time | Repeat reminder · 09:00',
      'Kalvio · Dose time | Time for your scheduled dose · 10:30',
      'Kalvio · Dose time | Repeat reminder · 10:30',
      'Kalvio · Upcoming procedure (in 15 min) | Scheduled for 12:00',
      'Kalvio · Care reminder | Scheduled for 12:00',
      'Kalvio · Upcoming procedure (in 15 min) | Scheduled for 13:00',
      'Kalvio · Care reminder | Scheduled for 13:00',
    ]);
    for (const locale of ['ru', 'be', 'kk']) {
      syncI18nLocale(locale);
      expect(said(masked).join()).not.toMatch(/Paracetamol|Anna|Check-up|passport|\{\{/);
    }
  });

  test('a dose follows the time that was planned, not the one it was moved to, unless another was given', () => {
    const schedule = { ...course.schedule, slotDoses: { '08:00': 2, '20:00': 3 } } as Course['schedule'];
    const moved = { status: 'SNOOZED', oneTimeOverrideTimeIso: '20:00' } as const;
    const { alarms } = planFor({
      settings: { repeatAfterMinutes: 0 },
      courses: [{ ...course, schedule }],
      slots: [aSlot(moved), aSlot({ ...moved, actualDoseAmount: 1.25 })],
    });
    expect(alarms.map((alarm) => alarm.doseLabel)).toEqual(['2 tab.', '1.25 tab.']);
  });

  test('values of the texts are taken as they are', () => {
    const name = '{{time}} $t(labels.units.MG) $& <b>';
    const { alarms } = planFor({ ...day, courses: [{ ...course, name }], events: [] });
    expect(alarms[1].title).toBe(`${name} · 0.5 tab.`);
  });

  test('words of a newer version read as the plain ones', () => {
    const unknown = 'NEW_KIND' as never;
    const { alarms } = planFor({
      courses: [aCourse({ mealRelation: unknown, doseUnit: unknown })],
      slots: [aSlot()],
      events: [aCareEvent({ type: unknown })],
    });
    expect(alarms.map(({ doseLabel, mealLabel }) => [doseLabel, mealLabel])).toEqual([
      ['1 NEW_KIND', 'Anytime'],
      ['1 NEW_KIND', 'Anytime'],
      ['Care procedure', 'Procedure'],
    ]);
  });
});

test('an alarm has exactly the fields of its kind, in the order in which it is sent', () => {
  const { alarms } = planFor({
    settings: { preReminderEnabled: true, sound: 'SYSTEM', systemSoundUri: 'content://7' },
    slots: [
      aSlot({ scheduledTimeIso: '09:00' }),
      aSlot({
        id: 'slot_course_k3v9q2m1_2025-03-14_0830',
        status: 'SNOOZED',
        oneTimeOverrideDateIso: NEXT_DAY,
        oneTimeOverrideTimeIso: '09:40',
      }),
    ],
    events: [aCareEvent()],
  });
  const fieldsOf = (index: number) => Object.keys(alarms[index]).join(' ');
  const start = 'requestCode slotId medicationId memberId dateIso';
  const origin =
    'originDateIso originScheduledTime alarmKind offsetMinutes isSnooze triggerAtMillis isRepeat';
  const sound =
    'isSilent sound systemSoundUri vibrationEnabled privacyMasked showFullScreenBanner medicationName';
  const end = 'doseLabel mealLabel memberName scheduledTime medicationForm title body';
  expect(outline(alarms).map((text, index) => `${text}: ${fieldsOf(index)}`)).toEqual([
    `3 08:45 pre: ${start} ${origin} isPreReminder ${sound} rawMedicationName ${end}`,
    `3 09:00 primary: ${start} ${origin} ${sound} ${end}`,
    `3 09:10 repeat_1: ${start} ${origin} ${sound} ${end}`,
    `3 11:45 pre: ${start} alarmKind offsetMinutes triggerAtMillis isRepeat isPreReminder ${sound} rawMedicationName ${end}`,
    `3 12:00 primary: ${start} alarmKind offsetMinutes triggerAtMillis isRepeat ${sound} rawMedicationName ${end}`,
    `4 09:40 snooze: ${start} ${origin} ${sound} ${end}`,
    `4 09:50 repeat_1: ${start} ${origin} ${sound} ${end}`,
  ]);
  expect(alarms[5]).toEqual({
    requestCode: 967_363_543,
    slotId: 'slot_course_k3v9q2m1_2025-03-14_0830',
    medicationId: 'course_paracetamol',
    memberId: 'member_anna',
    dateIso: NEXT_DAY,
    originDateIso: FIRST_DAY,
    originScheduledTime: '08:00',
    alarmKind: 'snooze',
    offsetMinutes: 0,
    isSnooze: true,
    triggerAtMillis: localDateTimeToEpochMs(NEXT_DAY, '09:40'),
    isRepeat: false,
    isSilent: false,
    sound: 'SYSTEM',
    systemSoundUri: 'content://7',
    vibrationEnabled: true,
    privacyMasked: true,
    showFullScreenBanner: true,
    medicationName: 'Paracetamol',
    doseLabel: '1 tab.',
    mealLabel: 'Anytime',
    memberName: 'Anna',
    scheduledTime: '09:40',
    medicationForm: 'TABLET',
    title: 'Kalvio · Dose time',
    body: 'Time for your scheduled dose · 09:40',
  });
  expect(alarms[6].requestCode).toBe(430_492_630);
  expect(alarms[3]).toMatchObject({
    requestCode: 688_055_659,
    slotId: 'care_care_x7p4w2n8',
    medicationId: 'care_x7p4w2n8',
    medicationName: 'Soon (in 15 min): Check-up',
    rawMedicationName: 'Check-up',
    doseLabel: 'Vet visit',
    mealLabel: 'Procedure',
    medicationForm: 'CONSUMABLE',
    showFullScreenBanner: false,
  });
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
  const expectGoodToRing = (family: Family) =>
    expect(outline(planFor({ ...family, slots: [...(family.slots ?? []), good] }).alarms)).toContain(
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
    ...schedules.map((schedule) => ({ ...course, schedule: schedule as Course['schedule'] })),
  ]) {
    expectGoodToRing({ courses: [damaged, aCourse()], slots });
  }
});
