// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SecureStore } from '../../secureStore/types';
import { onNativeEvent } from '../browserEvents';
import type { AlarmTemplate, PageAlarm } from './alarmRecords';
import { startBrowserAlarm } from './browserAlarm';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const at = (localTime: string) => new Date(localTime).getTime();

function createStorage(): SecureStore {
  const items = new Map<string, string>();
  return {
    get: async (name) => items.get(name) ?? null,
    set: async (name, value) => void items.set(name, value),
    delete: async (name) => void items.delete(name),
  };
}

let codes = 0;
function anAlarm(slotId: string, localTime: string, changes: Partial<PageAlarm> = {}): PageAlarm {
  codes += 1;
  return {
    requestCode: codes,
    slotId,
    medicationId: 'course_a',
    triggerAtMillis: at(localTime),
    isRepeat: false,
    isSilent: false,
    sound: 'BELL',
    vibrationEnabled: true,
    showFullScreenBanner: true,
    medicationName: 'Aspirin',
    doseLabel: '1 tab.',
    mealLabel: '',
    memberName: 'Anna',
    scheduledTime: localTime.slice(11),
    title: 'Aspirin',
    body: '',
    ...changes,
  };
}

const template: AlarmTemplate = {
  medicationId: 'course_a',
  memberName: 'Anna',
  medicationName: 'Aspirin',
  mealLabel: '',
  scheduleKind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  startDateIso: '2026-01-01',
  endDateIso: null,
  times: [{ time: '08:00', doseLabel: '1 tab.' }],
  preReminderMinutes: 0,
  advanceMinutes: 0,
  repeatDelayMinutes: 10,
  quietHoursEnabled: false,
  quietStartMinutes: 0,
  quietEndMinutes: 0,
  overrideQuietHours: false,
  sound: 'BELL',
  vibrationEnabled: true,
  isSilent: false,
  privacyMasked: false,
  showFullScreenBanner: true,
};

/** What rang: the minute on the clock, and the slot. */
let rung: string[] = [];
let played: string[] = [];
let stopListening: () => void;

beforeEach(() => {
  vi.useFakeTimers({ now: at('2026-03-10T07:00') });
  rung = [];
  played = [];
  stopListening = onNativeEvent('KalvioIntakeDue', (text) => {
    const now = new Date();
    const minute = `${now.getDate()}. ${now.toTimeString().slice(0, 5)}`;
    rung.push(`${minute} ${JSON.parse(text).slotId}`);
  });
  vi.stubGlobal(
    'Audio',
    class {
      src = '';
      paused = true;
      private isAllowed = false;
      load() {
        this.isAllowed = window.event !== undefined;
      }
      // Like Safari's.
      async play() {
        if (!this.isAllowed) throw new DOMException('', 'NotAllowedError');
        played.push(this.src.replace(/.*\/|\.wav.*/g, ''));
      }
      pause() {}
    },
  );
});
afterEach(() => {
  stopListening();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
/** Timers of a closed page never come. */
const closePage = () => vi.clearAllTimers();

it('rings a day of intakes at their minutes', async () => {
  const module = startBrowserAlarm(createStorage());
  document.body.click();
  const alarms = [
    anAlarm('a', '2026-03-10T08:00'),
    anAlarm('b', '2026-03-10T08:00', { isSilent: true }),
    anAlarm('c', '2026-03-10T13:30', { sound: 'KALIMBA' }),
    anAlarm('c', '2026-03-10T13:40', { isRepeat: true }),
    anAlarm('d', '2026-03-10T23:59', { isSilent: true }),
  ];
  expect(await module.scheduleAlarmsWithHorizon?.(JSON.stringify(alarms), at('2026-03-17T07:00'))).toBe(5);
  await wait(24 * HOUR_MS);
  expect(rung).toEqual(['10. 08:00 a', '10. 08:00 b', '10. 13:30 c', '10. 13:40 c', '10. 23:59 d']);
  expect(played).toEqual(['kalvio_bell', 'kalvio_kalimba', 'kalvio_bell']);
});

it.each(['click', 'keydown'])('has its melodies from the user’s first press on, a %s', async (press) => {
  vi.resetModules();
  const newPage = await import('./browserAlarm');
  const { previewSound } = newPage.startBrowserAlarm(createStorage());
  expect(await previewSound?.('BELL', null)).toBe(false);
  document.body.dispatchEvent(new Event(press, { bubbles: true }));
  for (const sound of ['BELL', 'KALIMBA']) expect(await previewSound?.(sound, null)).toBe(true);
  expect(played).toEqual(['kalvio_bell', 'kalvio_kalimba']);
});

it('rings only the newest plan, and nothing once all is cancelled', async () => {
  const module = startBrowserAlarm(createStorage());
  const hand = (...alarms: PageAlarm[]) => module.scheduleAlarms?.(JSON.stringify(alarms));
  await module.saveRecurringAlarmTemplates?.(JSON.stringify([template]));
  await hand(anAlarm('taken', '2026-03-10T08:00'), anAlarm('b', '2026-03-10T09:00'));
  await hand(anAlarm('b', '2026-03-10T09:30'), anAlarm('c', '2026-03-10T11:00'));
  await wait(3 * HOUR_MS);
  expect(rung).toEqual(['10. 09:30 b']);
  await module.cancelAllAlarms?.();
  await wait(72 * HOUR_MS);
  expect(rung).toHaveLength(1);
});

it('follows the newest plan although the disk is full', async () => {
  const storage = createStorage();
  const module = startBrowserAlarm(storage);
  await module.scheduleAlarms?.(JSON.stringify([anAlarm('taken', '2026-03-10T08:00')]));
  vi.spyOn(storage, 'set').mockRejectedValue(new Error('QuotaExceededError'));
  await module.scheduleAlarms?.(JSON.stringify([anAlarm('b', '2026-03-10T09:00')]));
  await wait(3 * HOUR_MS);
  expect(rung).toEqual(['10. 09:00 b']);
});

it('rings an alarm that is due while a new plan without it is handed over', async () => {
  const module = startBrowserAlarm(createStorage());
  await module.scheduleAlarms?.(JSON.stringify([anAlarm('a', '2026-03-10T08:00')]));
  // The timer of a page in the background may be late by a minute.
  vi.setSystemTime(at('2026-03-10T08:00') + 20_000);
  await module.scheduleAlarms?.('[]');
  await wait(MINUTE_MS);
  expect(rung).toEqual(['10. 08:00 a']);
});

it('goes on from the templates where the plan ends', async () => {
  const module = startBrowserAlarm(createStorage());
  await module.saveRecurringAlarmTemplates?.(JSON.stringify([template]));
  await module.scheduleAlarmsWithHorizon?.('[]', at('2026-03-11T08:00'));
  for (const day of [11, 12, 13]) {
    vi.setSystemTime(at(`2026-03-${day}T07:59`));
    await wait(15 * MINUTE_MS);
  }
  expect(rung.slice(0, 3)).toEqual([
    '11. 08:10 slot_course_a_2026-03-11_0800',
    '12. 08:00 slot_course_a_2026-03-12_0800',
    '12. 08:10 slot_course_a_2026-03-12_0800',
  ]);
  expect(rung).toHaveLength(5);
});

it('reports what came due while the page was closed, once, and rings what came due just now', async () => {
  const storage = createStorage();
  const first = startBrowserAlarm(storage);
  await first.saveRecurringAlarmTemplates?.(JSON.stringify([template]));
  await first.scheduleAlarmsWithHorizon?.(
    JSON.stringify([
      anAlarm('a', '2026-03-10T08:00'),
      anAlarm('a', '2026-03-10T08:10', { isRepeat: true }),
      anAlarm('b', '2026-03-12T07:59'),
    ]),
    at('2026-03-11T00:00'),
  );
  closePage();
  vi.setSystemTime(at('2026-03-12T08:00') + 5000);

  const second = startBrowserAlarm(storage);
  await wait(5000);
  expect(rung).toEqual(['12. 08:00 b', '12. 08:00 slot_course_a_2026-03-12_0800']);
  expect(JSON.parse((await second.drainFiredAlarms?.()) ?? '')).toMatchObject([
    { slotId: 'a', firedAtMs: at('2026-03-10T08:10'), isRepeat: true, medicationName: 'Aspirin' },
    { slotId: 'slot_course_a_2026-03-11_0800' },
  ]);
  expect(await second.drainFiredAlarms?.()).toBe('[]');
});

it('rings once in two pages, and in the one left after the other is closed', async () => {
  const storage = createStorage();
  const one = startBrowserAlarm(storage);
  startBrowserAlarm(storage);
  await one.scheduleAlarms?.(
    JSON.stringify([anAlarm('a', '2026-03-10T08:00'), anAlarm('b', '2026-03-10T09:00')]),
  );
  await wait(90 * MINUTE_MS);
  expect(rung).toEqual(['10. 08:00 a']);
  await wait(90 * MINUTE_MS);
  expect(rung).toEqual(['10. 08:00 a', '10. 09:00 b']);
});

it('copes with a sleeping machine and with a clock that leaps', async () => {
  const module = startBrowserAlarm(createStorage());
  const plan = ['08:00', '08:20', '09:00', '12:00', '12:10', '15:00'];
  await module.scheduleAlarms?.(JSON.stringify(plan.map((time) => anAlarm(time, `2026-03-10T${time}`))));
  // Asleep from 7 to 8:45: half an hour late still rings.
  vi.setSystemTime(at('2026-03-10T08:45'));
  expect(JSON.parse((await module.drainFiredAlarms?.()) ?? '')).toMatchObject([{ slotId: '08:00' }]);
  await wait(MINUTE_MS);
  expect(rung).toEqual(['10. 08:45 08:20']);

  // Forward to noon, and back: what rang stays silent, the others come at their time.
  vi.setSystemTime(at('2026-03-10T12:05'));
  await wait(MINUTE_MS);
  vi.setSystemTime(at('2026-03-10T08:50'));
  await wait(7 * HOUR_MS);
  expect(rung.slice(1)).toEqual(['10. 12:05 12:00', '10. 09:00 09:00', '10. 12:10 12:10', '10. 15:00 15:00']);
});

it('shows the test banner only where the app hears of it', async () => {
  const module = startBrowserAlarm(createStorage());
  const test = JSON.stringify(
    anAlarm('test_preview_slot', '2026-03-10T08:00', { showFullScreenBanner: false }),
  );
  expect(await module.showTestIntakeBanner?.(test)).toBe(true);
  expect(rung).toEqual(['10. 07:00 test_preview_slot']);
  expect(await module.sendTestIntakeNotification?.(test)).toBe(false);
  stopListening();
  expect(await module.showTestIntakeBanner?.(test)).toBe(false);
});
