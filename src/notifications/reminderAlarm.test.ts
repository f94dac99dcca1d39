/*
 * Checks the alarms that come out of the planner: what title and body say in four languages,
 * masked and unmasked, and which fields each kind of alarm carries, in which order. Every test
 * hands a small family to `planFor` and reads the `alarms` of the plan, often by position, so
 * expectations follow the order in which they ring. Texts are made while planning, so the language
 * has to be set before `planFor` is called.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { addDays, localDateTimeToEpochMs } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import type { Course } from '@/domain/records/course';
import { aCourse, aSlot, FIRST_DAY } from '../../tests/fixtures/smallFamily';
import { aCareEvent, outlineAlarms, type PlannedFamily, planFor } from './testing/planFor';

const NEXT_DAY = addDays(FIRST_DAY, 1);

// Some tests below switch the language and do not switch it back.
beforeEach(() => void syncI18nLocale('en'));

describe('what it says', () => {
  // Half a tablet shows the decimal sign: 0.5 in English, 0,5 in the other three.
  const course = aCourse({ name: 'Paracetamol', doseAmount: 0.5, mealRelation: 'AFTER_MEAL' });
  // Makes nine alarms. The dose at 09:00 has three: 15 minutes ahead, on time and 10 minutes
  // later. The one moved from 10:00 to 10:30 has no early reminder, and the events have no repeat.
  const day: PlannedFamily = {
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
  const said = (family: PlannedFamily) =>
    planFor(family).alarms.map(({ title, body }) => `${title} | ${body}`);

  // A repeat names the time of the dose, not its own: the alarm at 09:10 still says 09:00.
  // `repeatDays` leaves no trace in the text.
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
    // Here the texts are only searched for what must not appear: the names, a word from the notes,
    // or `{{`, which would be a placeholder left unfilled.
    for (const locale of ['ru', 'be', 'kk']) {
      syncI18nLocale(locale);
      expect(said(masked).join()).not.toMatch(/Paracetamol|Anna|Check-up|passport|\{\{/);
    }
  });

  test('a dose follows the time that was planned, not the one it was moved to, unless another was given', () => {
    // The slot was planned for 08:00 and moved to 20:00. The two times have different doses, so
    // taking the wrong one would show as 3 instead of 2.
    const schedule = { ...course.schedule, slotDoses: { '08:00': 2, '20:00': 3 } } as Course['schedule'];
    const moved = { status: 'SNOOZED', oneTimeOverrideTimeIso: '20:00' } as const;
    // Without repeats each slot gives one alarm and one label. The 1.25 stored in the second slot
    // goes before the schedule's dose.
    const { alarms } = planFor({
      settings: { repeatAfterMinutes: 0 },
      courses: [{ ...course, schedule }],
      slots: [aSlot(moved), aSlot({ ...moved, actualDoseAmount: 1.25 })],
    });
    expect(alarms.map((alarm) => alarm.doseLabel)).toEqual(['2 tab.', '1.25 tab.']);
  });

  test('values of the texts are taken as they are', () => {
    // Parts of this name mean something to i18next (`{{time}}`, `$t(...)`), to `String.replace`
    // (`$&`) or to HTML. Treated as part of the template, it would reach the title changed.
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
    // The unknown unit is shown as it stands, while the meal relation and the kind of event get a
    // general word. The dose comes twice because its repeat carries the same labels.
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
  // `Object.keys` keeps the order and also lists fields that are undefined, both of which
  // `toEqual` would let pass.
  const fieldsOf = (index: number) => Object.keys(alarms[index]).join(' ');
  const start = 'requestCode slotId medicationId memberId dateIso';
  // Only doses carry all of these; an event has no origin fields and no `isSnooze`.
  const origin =
    'originDateIso originScheduledTime alarmKind offsetMinutes isSnooze triggerAtMillis isRepeat';
  const sound =
    'isSilent sound systemSoundUri vibrationEnabled privacyMasked showFullScreenBanner medicationName';
  const end = 'doseLabel mealLabel memberName scheduledTime medicationForm title body';
  // `isPreReminder` stands only in the early alarms. `rawMedicationName` is in those and in both
  // alarms of the event, but not in the main, repeat or snooze alarm of a dose.
  expect(outlineAlarms(alarms).map((text, index) => `${text}: ${fieldsOf(index)}`)).toEqual([
    `3 08:45 pre: ${start} ${origin} isPreReminder ${sound} rawMedicationName ${end}`,
    `3 09:00 primary: ${start} ${origin} ${sound} ${end}`,
    `3 09:10 repeat_1: ${start} ${origin} ${sound} ${end}`,
    `3 11:45 pre: ${start} alarmKind offsetMinutes triggerAtMillis isRepeat isPreReminder ${sound} rawMedicationName ${end}`,
    `3 12:00 primary: ${start} alarmKind offsetMinutes triggerAtMillis isRepeat ${sound} rawMedicationName ${end}`,
    `4 09:40 snooze: ${start} ${origin} ${sound} ${end}`,
    `4 09:50 repeat_1: ${start} ${origin} ${sound} ${end}`,
  ]);
  // The origin fields keep the first day and 08:00, while `dateIso` and `scheduledTime` follow the
  // move. Masking changes title and body only: medicine and person still travel in their own
  // fields.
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
  // The repeat has a code of its own, although it shares the slot with the snooze alarm before it.
  expect(alarms[6].requestCode).toBe(430_492_630);
  // An event is fitted into the fields of a dose: its id with `care_` in front serves as the slot,
  // its kind as the dose label. The early reminder puts its lead-in into `medicationName` and
  // keeps the bare name in `rawMedicationName`. The full-screen banner is off here, though the
  // dose above has it on under the same settings.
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
