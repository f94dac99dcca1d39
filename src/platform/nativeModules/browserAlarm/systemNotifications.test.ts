// @vitest-environment jsdom
import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onNativeEvent } from '../browserEvents';
import { startBrowserAlarm } from './browserAlarm';

/** Stands in for the browser's side: what is shown, and the worker that answers presses. */
function createBrowser() {
  const shown: (NotificationOptions & { title: string; close(): void })[] = [];
  const kept = new Map<string, Response>();
  const container = new EventTarget();
  const workerListeners = new Map<string, (event: object) => void>();
  const opened: string[] = [];
  let appearing: object | null = null;
  let isPageOpen = true;
  let isOnline = true;
  let hasWorker = false;

  const caches = {
    has: async () => true,
    open: async () => ({
      put: async (key: string, answer: Response) => void kept.set(key, answer),
      keys: async () => [...kept.keys()],
      match: async (key: string) => kept.get(key)?.clone(),
      delete: async (key: string) => kept.delete(key),
    }),
  };
  const page = {
    postMessage: (data: unknown) => container.dispatchEvent(new MessageEvent('message', { data })),
    focus: vi.fn(async () => {}),
  };
  const registration = {
    active: {},
    async showNotification(title: string, options: NotificationOptions) {
      const notification = {
        title,
        ...options,
        close: () => void shown.splice(shown.indexOf(notification), 1),
      };
      appearing = notification;
      await new Promise((resolve) => setTimeout(resolve, 20));
      if (appearing === notification) shown.push(notification);
    },
    async getNotifications() {
      // As Chromium does.
      appearing = null;
      return [...shown];
    },
  };
  Object.assign(container, {
    async register() {
      if (!hasWorker && !isOnline) throw new TypeError('Failed to fetch the script');
      hasWorker = true;
      return registration;
    },
    getRegistration: async () => registration,
  });

  const self = {
    addEventListener: (name: string, listener: (event: object) => void) =>
      workerListeners.set(name, listener),
    clients: {
      matchAll: async () => (isPageOpen ? [page] : []),
      openWindow: async (link: string) => void opened.push(link),
    },
  };
  const source = readFileSync('public/alarm-notifications/worker.js', 'utf8');
  new Function('self', 'caches', source)(self, caches);

  vi.stubGlobal('caches', caches);
  vi.stubGlobal('Notification', { permission: 'granted' });
  Object.defineProperty(navigator, 'serviceWorker', { value: container, configurable: true });
  return {
    shown,
    opened,
    page,
    setPageOpen(isOpen: boolean) {
      isPageOpen = isOpen;
    },
    goOffline() {
      isOnline = false;
    },
    /** Presses a button of the notification, or the notification itself. */
    async press(action: string): Promise<void> {
      const finished: Promise<unknown>[] = [];
      workerListeners.get('notificationclick')?.({
        action,
        notification: shown[0],
        waitUntil: (task: Promise<unknown>) => finished.push(task),
      });
      await Promise.all(finished);
    },
  };
}

function createStorage() {
  const items = new Map<string, string>();
  return {
    get: async (name: string) => items.get(name) ?? null,
    set: async (name: string, value: string) => void items.set(name, value),
    delete: async (name: string) => void items.delete(name),
  };
}

const alarm = {
  requestCode: 7,
  slotId: 'slot_a',
  medicationId: 'course_a',
  dateIso: '2026-03-11',
  originDateIso: '2026-03-10',
  originScheduledTime: '23:30',
  isSilent: true,
  sound: 'SILENT',
  medicationName: 'Aspirin',
  scheduledTime: '00:15',
  title: 'Aspirin · 1 tab.',
  body: 'Anna',
};

let browser: ReturnType<typeof createBrowser>;
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-10T23:50'), toFake: ['Date'] });
  browser = createBrowser();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('shows the alarm with buttons, and takes it away with the intake', async () => {
  const module = startBrowserAlarm(createStorage());
  await module.setAppLocale?.('ru');
  expect(await module.sendTestIntakeNotification?.(JSON.stringify(alarm))).toBe(true);
  expect(browser.shown).toMatchObject([
    {
      title: 'Aspirin · 1 tab.',
      tag: 'expo-notifications://foreign_notifications?id=7',
      silent: true,
      actions: [{ action: 'TAKE' }, { action: 'SNOOZE', title: 'Отложить +15 мин' }],
    },
  ]);
  await module.dismissNotificationsForSlot?.('slot_b', null, null, null);
  expect(browser.shown).toHaveLength(1);
  await module.dismissNotificationsForSlot?.('slot_a', null, null, null);
  expect(browser.shown).toHaveLength(0);
});

it('keeps hold of an alarm that appears while the app asks what is shown', async () => {
  const module = startBrowserAlarm(createStorage());
  let isShown = false;
  void module.sendTestIntakeNotification?.(JSON.stringify(alarm)).then(() => {
    isShown = true;
  });
  while (!isShown) {
    await module.listShownSlotIds?.();
    await new Promise((resolve) => setTimeout(resolve, 0));
  }
  expect(await module.listShownSlotIds?.()).toEqual(['slot_a']);
});

it('shows the first alarm without a network, in a tab that gets no sound before it is seen', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-10T23:50') });
  vi.stubGlobal(
    'Audio',
    class {
      private giveUp = () => {};
      play() {
        return new Promise<void>((_begins, reject) => {
          this.giveUp = reject;
        });
      }
      pause() {
        this.giveUp();
      }
    },
  );
  const module = startBrowserAlarm(createStorage());
  const due = { ...alarm, isSilent: false, sound: 'BELL', triggerAtMillis: Date.now() + 60_000 };
  await module.scheduleAlarms?.(JSON.stringify([due]));
  browser.goOffline();
  await vi.advanceTimersByTimeAsync(70_000);
  expect(browser.shown).toMatchObject([{ title: 'Aspirin · 1 tab.', silent: false }]);
});

it('gives a pressed button to the app until it is acknowledged', async () => {
  const storage = createStorage();
  const module = startBrowserAlarm(storage);
  const onAction = vi.fn();
  const stop = onNativeEvent('KalvioIntakeAction', onAction);
  await module.sendTestIntakeNotification?.(JSON.stringify(alarm));
  await browser.press('SNOOZE');
  await vi.waitFor(() => expect(onAction).toHaveBeenCalledOnce());
  stop();

  const [action] = JSON.parse((await module.drainPendingActions?.()) ?? '');
  expect(JSON.parse(onAction.mock.calls[0][0])).toEqual(action);
  expect(action).toMatchObject({
    slotId: 'slot_a',
    action: 'SNOOZE',
    medicationId: 'course_a',
    dateIso: '2026-03-10',
    scheduledTime: '23:30',
    newDateIso: '2026-03-11',
    newTimeHHmm: '00:05',
  });

  const afterReload = startBrowserAlarm(storage);
  expect(JSON.parse((await afterReload.drainPendingActions?.()) ?? '')).toEqual([action]);
  await afterReload.ackPendingAction?.(action.actionId);
  expect(await afterReload.drainPendingActions?.()).toBe('[]');
});

it.each([
  ['an intake announced an hour ahead', '13:00', {}, '13:15'],
  ['a visit announced an hour ahead', '13:00', { slotId: 'care_visit' }, '13:15'],
  ['an intake that is overdue', '14:20', {}, '14:35'],
])('snoozes %s from the press on', async (_case, pressedAt, overrides, newTimeHHmm) => {
  vi.setSystemTime(new Date(`2026-03-11T${pressedAt}`));
  const module = startBrowserAlarm(createStorage());
  await module.sendTestIntakeNotification?.(
    JSON.stringify({ ...alarm, scheduledTime: '14:00', ...overrides }),
  );
  await browser.press('SNOOZE');
  const actions = JSON.parse((await module.drainPendingActions?.()) ?? '');
  expect(actions).toMatchObject([{ newDateIso: '2026-03-11', newTimeHHmm }]);
});

it('keeps what is pressed after the page was closed', async () => {
  const module = startBrowserAlarm(createStorage());
  await module.sendTestIntakeNotification?.(JSON.stringify(alarm));
  await module.sendTestIntakeNotification?.(JSON.stringify(alarm));
  browser.setPageOpen(false);
  await browser.press('TAKE');
  expect(JSON.parse((await module.drainPendingActions?.()) ?? '')).toMatchObject([{ action: 'TAKE' }]);

  await browser.press('');
  expect(browser.opened).toEqual(['/intake/slot_a']);
  await module.clearPendingActions?.();
  expect(await module.drainPendingActions?.()).toBe('[]');
});

it('opens the intake of a tapped notification in the page', async () => {
  const module = startBrowserAlarm(createStorage());
  await module.sendTestIntakeNotification?.(
    JSON.stringify({ ...alarm, slotId: 'care_e/1', medicationId: 'e/1' }),
  );
  const onMessage = vi.fn();
  window.addEventListener('message', onMessage);
  await browser.press('');
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalled());
  window.removeEventListener('message', onMessage);
  expect(onMessage.mock.calls[0][0].data).toEqual({ kalvioLink: `${location.origin}/care-event/e%2F1` });
  expect(browser.page.focus).toHaveBeenCalled();
});

it("takes yesterday's away when the next day's ring, and none that was put off to this morning", async () => {
  vi.useFakeTimers({ now: new Date('2026-03-10T07:59') });
  const module = startBrowserAlarm(createStorage());
  const ringing = (slotId: string, localTime: string) => {
    const triggerAtMillis = new Date(localTime).getTime();
    return { ...alarm, slotId, requestCode: triggerAtMillis, triggerAtMillis };
  };
  const plan = [
    ringing('weekly', '2026-03-10T08:00'),
    ringing('night', '2026-03-10T23:30'),
    ringing('late', '2026-03-11T00:10'),
    ringing('put_off', '2026-03-11T07:45'),
    ringing('daily', '2026-03-11T08:00'),
  ];
  await module.scheduleAlarms?.(JSON.stringify(plan));
  const shown = () => browser.shown.map(({ data }) => data.intake.slotId);
  await vi.advanceTimersByTimeAsync(16.5 * 3_600_000);
  expect(shown()).toEqual(['night', 'late']);
  await vi.advanceTimersByTimeAsync(8 * 3_600_000);
  expect(shown()).toEqual(['late', 'put_off', 'daily']);
});
