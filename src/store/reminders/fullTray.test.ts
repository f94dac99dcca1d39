import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays, todayIso } from '@/core/dates';
import { DEFAULT_REMINDER_SETTINGS, type ReminderSettings } from '@/domain/records/settings';
import { createNotificationAdapter } from '@/notifications/notificationAdapter';
import { createScriptedDevice } from '@/notifications/testing/scriptedDevice';
import { aCourse, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

/*
 * Android shows so many notifications of one app, and drops every further one without a sound. These phones have no
 * alarm module, and their users never wipe a notification away.
 */

const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const MEDICINES = ['a', 'b', 'c', 'd', 'e', 'f'].map((id) =>
  aCourse({
    id,
    name: id,
    schedule: { kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00', '14:00', '20:00'] },
  }),
);

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

async function openPhone(mostShown: number, settings: Partial<ReminderSettings> = {}) {
  const phone = createScriptedDevice(null, mostShown);
  const adapter = createNotificationAdapter(phone.device);
  let handedOver: Promise<unknown> = Promise.resolve();
  const { store } = await createTestStore(
    aSnapshot({
      medications: MEDICINES,
      reminderSettings: { ...DEFAULT_REMINDER_SETTINGS, ...settings },
    }),
    {
      notifications: {
        ...adapter,
        syncScheduledAlarms(...plan) {
          const answer = adapter.syncScheduledAlarms(...plan);
          handedOver = answer;
          return answer;
        },
      },
    },
  );
  return {
    ...phone,
    store,
    async openApp(localTime: string): Promise<void> {
      vi.setSystemTime(new Date(localTime));
      await store.getState().ensureRollingSlotsAndAlarms();
      await handedOver;
    },
    /** What did not ring until then, because the tray was full. */
    droppedUntil(localTime: string): string[] {
      vi.setSystemTime(new Date(localTime));
      return phone.ring().map(({ identifier }) => `${localTime}: ${identifier}`);
    },
  };
}

const WITH_ADVANCE = { preReminderEnabled: true };

it.each<[string, number, Partial<ReminderSettings>, string[]]>([
  ['in the morning', 50, {}, ['07:00']],
  ['in the evening, with advance reminders', 50, WITH_ADVANCE, ['20:30']],
  ['at any hour, with advance reminders', 50, WITH_ADVANCE, ['07:10', '21:45', '13:00', '23:55', '08:05']],
  ['in the evening, with half a tray', 25, {}, ['20:30']],
  ['in the morning, with advance reminders and half a tray', 25, WITH_ADVANCE, ['07:00']],
])('who opens the app every day misses no dose: %s', async (_, mostShown, settings, hours) => {
  const { store, scheduled, openApp, droppedUntil, receive } = await openPhone(mostShown, settings);
  const dropped: string[] = [];
  for (let day = 0; day < 14; day += 1) {
    const now = `${addDays(FIRST_DAY, day)}T${hours[day % hours.length]}`;
    const data = { type: 'family_reminder' };
    receive({ identifier: `nudge${day}`, title: 'Ben', body: '', data, channelId: null, dateMs: Date.now() });
    dropped.push(...droppedUntil(now));
    // On every third day nothing is marked.
    const dose = store.getState().snapshot.intakeSlots.find(({ dateIso }) => dateIso === todayIso());
    if (dose && day % 3 > 0) await store.getState().markSlotTaken(dose.id);
    await openApp(now);
    const tomorrow = addDays(todayIso(), 1);
    const doses = scheduled.filter(({ identifier }) => identifier?.match(`${tomorrow}_.*_pri`));
    expect(doses).toHaveLength(MEDICINES.length * 3);
  }
  expect(dropped).toEqual([]);
});

it('who does not open the app is asked to before the first reminder is dropped', async () => {
  const { openApp, droppedUntil, presentedIdentifiers } = await openPhone(50);
  await openApp(`${FIRST_DAY}T07:00`);
  expect(droppedUntil(`${FIRST_DAY}T23:00`)).toEqual([]);
  expect(presentedIdentifiers()).not.toContain('kalvio_tray_full');
  expect(droppedUntil('2025-03-06T07:00')).not.toEqual([]);
  expect(presentedIdentifiers()).toContain('kalvio_tray_full');

  await openApp('2025-03-06T07:00');
  expect(presentedIdentifiers()).toEqual([]);
  expect(droppedUntil('2025-03-07T07:00')).toEqual([]);
});

it.each<[string, number[], string[], string[], Partial<ReminderSettings>?]>([
  ['a daily medicine', EVERY_DAY, ['08:00', '14:00'], ['10 08:00', '11 08:00', '12 08:00', '13 08:00']],
  ['one that is silent in the morning', EVERY_DAY, ['07:30', '20:00'], ['10 07:30', '10 20:00', '11 07:30']],
  ['an announced one', EVERY_DAY, ['08:00'], ['10 07:45', '10 08:00', '11 08:00', '12 08:00'], WITH_ADVANCE],
  ['a weekly one', [1], ['09:00'], ['10 09:00', '17 09:00', '24 09:00', '31 09:00']],
])('who wipes the request to open the app away like any other is asked again: %s', async (...params) => {
  const [, daysOfWeek, times, moments, settings] = params;
  const { scheduled, store, openApp } = await openPhone(50, settings);
  for (const { id } of MEDICINES.slice(1)) await store.getState().setCourseStatus(id, 'COMPLETED');
  await store.getState().updateCourse({ ...MEDICINES[0], schedule: { kind: 'DAILY', daysOfWeek, times } });
  await openApp(`${FIRST_DAY}T07:00`);
  const asking = scheduled.filter(({ data }) => data.route === '/today');
  const expected = moments.map((moment) => Date.parse(`2025-03-${moment.replace(' ', 'T')}`));
  expect(asking.slice(0, moments.length).map(({ atMs }) => atMs)).toEqual(expected);
});

it('who comes back after weeks does not find each of those requests in the inbox', async () => {
  const { store, openApp, droppedUntil, presentedIdentifiers } = await openPhone(50);
  for (const { id } of MEDICINES.slice(1)) await store.getState().setCourseStatus(id, 'COMPLETED');
  await openApp(`${FIRST_DAY}T07:00`);
  droppedUntil('2025-03-24T07:00');
  expect(presentedIdentifiers()).toContainEqual(expect.stringContaining('kalvio_plan_end'));
  await store.getState().refreshNotificationInbox();
  const titles = store.getState().notificationLog.map(({ title }) => title);
  expect(titles.length).toBeGreaterThan(0);
  expect(titles.filter((title) => title.startsWith('Open Kalvio'))).toEqual([]);
});

it('a year of visits rings beside many medicines, and takes no place from a dose', async () => {
  const { scheduled, store, openApp } = await openPhone(50, WITH_ADVANCE);
  const ringing = (pattern: string) => scheduled.filter(({ identifier }) => identifier?.match(pattern));
  await openApp(`${FIRST_DAY}T07:00`);
  const doses = ringing('kalvio_slot');
  const visits = Array.from({ length: 40 }, (_, index) => addDays(FIRST_DAY, 9 * index + 5));
  for (const dateIso of visits) {
    await store.getState().addCareEvent({
      type: 'DOCTOR_VISIT',
      title: dateIso,
      memberId: 'member_anna',
      responsibleId: 'member_anna',
      dateIso,
      timeIso: '15:00',
      repeatDays: null,
      status: 'SCHEDULED',
    });
  }
  await openApp(`${FIRST_DAY}T07:00`);
  expect(ringing('kalvio_slot')).toEqual(doses);
  expect(ringing('kalvio_care.*_pri').map(({ atMs }) => atMs)).toEqual(
    visits.map((dateIso) => Date.parse(`${dateIso}T15:00`)),
  );
});

it.each([
  ['a weekend', 50, 3, '2025-03-10T07:00'],
  ['five days', 50, 2, '2025-03-12T07:00'],
  ['five days', 25, 1, '2025-03-12T07:00'],
])('no dose is silent in %s without the app, with a tray of %i and %i medicines', async (...params) => {
  const [, mostShown, medicines, until] = params;
  const { store, scheduled, openApp, droppedUntil } = await openPhone(mostShown);
  for (const { id } of MEDICINES.slice(medicines)) await store.getState().setCourseStatus(id, 'COMPLETED');
  await openApp('2025-03-07T07:00');
  // Who clears the tray himself is still reminded once more where that takes no place from a dose.
  const followUps = scheduled.filter(({ identifier }) => identifier?.match('2025-03-13_.*_rep'));
  expect(followUps).toHaveLength(medicines * 3);
  expect(droppedUntil(until)).toEqual([]);
});
