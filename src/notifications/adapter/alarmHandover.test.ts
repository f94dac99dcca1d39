import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import { createNotificationAdapter } from '../notificationAdapter';
import { anAlarm, createScriptedDevice } from '../testing/scriptedDevice';
import type { RecurringAlarmTemplate, ReminderAlarm } from '../types';

/** Keeps the alarms as the phone's module does: each hand-over replaces them whole. */
function createScriptedModule({ delayMs = 0 } = {}) {
  const state = { alarms: [] as ReminderAlarm[], templates: '', plannedThrough: 0, handovers: 0 };
  const wait = () => new Promise((resolve) => setTimeout(resolve, delayMs));
  const module: KalvioAlarmModule = {
    async scheduleAlarms(alarmsJson) {
      await wait();
      state.handovers += 1;
      state.alarms = JSON.parse(alarmsJson);
      return state.alarms.length;
    },
    async scheduleAlarmsWithHorizon(alarmsJson, plannedThrough) {
      state.plannedThrough = plannedThrough;
      return module.scheduleAlarms!(alarmsJson);
    },
    async saveRecurringAlarmTemplates(templatesJson) {
      await wait();
      state.templates = templatesJson;
    },
    async cancelAllAlarms() {
      state.alarms = [];
    },
  };
  return { module, state };
}

const planOf = (...slotIds: string[]) => slotIds.map((slotId) => anAlarm({ slotId }));

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-10T07:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

it('leaves the module with the newest plan, whatever piles up meanwhile', async () => {
  const { module, state } = createScriptedModule({ delayMs: 50 });
  const adapter = createNotificationAdapter(createScriptedDevice(module).device);
  const first = adapter.syncScheduledAlarms(planOf('a', 'b', 'c'));
  await vi.advanceTimersByTimeAsync(10);
  const later = [adapter.syncScheduledAlarms(planOf('b', 'c')), adapter.syncScheduledAlarms(planOf('c'))];
  await vi.runAllTimersAsync();
  expect(await Promise.all([first, ...later])).toEqual([3, 0, 1]);
  expect(state.alarms.map(({ slotId }) => slotId)).toEqual(['c']);
  expect(state.handovers).toBe(2);
});

it('leaves nothing behind when everything is cancelled during a hand-over', async () => {
  const { module, state } = createScriptedModule({ delayMs: 50 });
  const adapter = createNotificationAdapter(createScriptedDevice(module).device);
  void adapter.syncScheduledAlarms(planOf('a'));
  await vi.advanceTimersByTimeAsync(10);
  void adapter.syncScheduledAlarms(planOf('b'));
  const cancelled = adapter.cancelAllAlarms();
  await vi.runAllTimersAsync();
  await cancelled;
  expect(state).toMatchObject({ alarms: [], handovers: 1 });
});

it('hands over templates and horizon, and an empty plan too', async () => {
  const { module, state } = createScriptedModule();
  const { device, scheduled } = createScriptedDevice(module);
  const adapter = createNotificationAdapter(device);
  const handOver = async (...plan: Parameters<typeof adapter.syncScheduledAlarms>) => {
    const answer = adapter.syncScheduledAlarms(...plan);
    await vi.runAllTimersAsync();
    return answer;
  };
  const template = { medicationId: 'course_a' } as RecurringAlarmTemplate;

  await handOver([anAlarm({ medicationName: 'Soon: Aspirin', rawMedicationName: 'Aspirin' })], [template], 5);
  expect(state.alarms[0]).toMatchObject({ medicationName: 'Soon: Aspirin', rawMedicationName: 'Aspirin' });
  expect(state).toMatchObject({ templates: '[{"medicationId":"course_a"}]', plannedThrough: 5 });

  state.plannedThrough = -1;
  await handOver([anAlarm()], undefined, 0);
  expect(state.alarms[0].rawMedicationName).toBe('Aspirin');
  expect(state).toMatchObject({ templates: '[{"medicationId":"course_a"}]', plannedThrough: -1 });

  expect(await handOver([], [], 9)).toBe(0);
  expect(state).toMatchObject({ alarms: [], templates: '[]', plannedThrough: 9 });
  expect(scheduled).toEqual([]);
});

const withoutModule: [string, KalvioAlarmModule | null][] = [
  ['is missing', null],
  ['fails', { ...createScriptedModule().module, scheduleAlarms: () => Promise.reject(new Error('full')) }],
  ['takes no alarms', {}],
];

it.each(withoutModule)('posts plain notifications when the module %s', async (_, module) => {
  const { device, scheduled, channels } = createScriptedDevice(module);
  const adapter = createNotificationAdapter(device);
  await adapter.syncScheduledAlarms(planOf('outdated'));

  const now = Date.now();
  const posted = await adapter.syncScheduledAlarms([
    anAlarm({ triggerAtMillis: now + 90_400, isPreReminder: true }),
    anAlarm({ triggerAtMillis: now - 5000, isSilent: true, vibrationEnabled: false }),
    anAlarm({ triggerAtMillis: now + 600_000, isRepeat: true, sound: 'SYSTEM' }),
  ]);
  expect(posted).toBe(3);
  expect(scheduled).toMatchObject([
    { identifier: 'kalvio_slot_a_pre', atMs: now + 90_400, sound: 'kalvio_bell.wav' },
    { identifier: 'kalvio_slot_a_pri', atMs: now - 5000, sound: null },
    { identifier: 'kalvio_slot_a_rep', atMs: now + 600_000, sound: 'default' },
  ]);
  expect(scheduled[0].data).toEqual({ slotId: 'slot_a', medicationId: 'course_a' });
  expect(scheduled.map(({ channelId }) => channels.get(channelId))).toMatchObject([
    { id: 'kalvio_fb_bell_vib_v4', importance: 'max', vibrationPattern: [0, 260, 140, 260] },
    { id: 'kalvio_fb_silent_novib_v4', sound: null, vibrationPattern: null },
    { id: 'kalvio_fb_system_vib_v4', sound: 'default', name: 'Medication reminders' },
  ]);
});

it('posts the other reminders when one fails, and then reports it', async () => {
  const { device, scheduled } = createScriptedDevice();
  const { post } = device.notifications;
  device.notifications.post = async (notification) => {
    if (notification.identifier === 'kalvio_b_pri') throw new Error('too many');
    await post(notification);
  };
  const adapter = createNotificationAdapter(device);
  await expect(adapter.syncScheduledAlarms(planOf('a', 'b', 'c'))).rejects.toThrow('too many');
  expect(scheduled.map(({ identifier }) => identifier)).toEqual(['kalvio_a_pri', 'kalvio_c_pri']);
  // The queue goes on after a failure.
  expect(await adapter.syncScheduledAlarms(planOf('d'))).toBe(1);
});

/** A phone without the module that keeps an account of what it is handed. */
function openPhone() {
  const phone = createScriptedDevice();
  const post = vi.spyOn(phone.device.notifications, 'post');
  const setChannel = vi.spyOn(phone.device.notifications, 'setChannel');
  const taken = (spy: typeof post) => {
    const identifiers = spy.mock.calls.map(([{ identifier }]) => identifier);
    spy.mockClear();
    return identifiers;
  };
  return { ...phone, post, setChannel, posted: () => taken(post) };
}

it('hands over only what differs from what this run has posted, and a channel once', async () => {
  const { device, scheduled, setChannel, posted } = openPhone();
  const adapter = createNotificationAdapter(device);
  await adapter.syncScheduledAlarms(planOf('a', 'b', 'c'));
  posted();
  await adapter.syncScheduledAlarms([anAlarm({ slotId: 'b', title: 'Аспирин' }), ...planOf('c', 'd')]);
  expect(posted()).toEqual(['kalvio_b_pri', 'kalvio_d_pri']);
  expect(scheduled.map(({ identifier }) => identifier)).toEqual([
    'kalvio_c_pri',
    'kalvio_b_pri',
    'kalvio_d_pri',
  ]);
  expect(setChannel).toHaveBeenCalledTimes(1);

  // A sign-out takes all of it away, and a new run cannot know what a forced stop has silenced.
  await adapter.cancelAllAlarms();
  expect(scheduled).toEqual([]);
  await adapter.syncScheduledAlarms(planOf('c'));
  expect(posted()).toEqual(['kalvio_c_pri']);
  await createNotificationAdapter(device).syncScheduledAlarms(planOf('c'));
  expect(posted()).toEqual(['kalvio_c_pri']);
});

it('tries what failed again with the next plan', async () => {
  const { device, post, posted } = openPhone();
  const adapter = createNotificationAdapter(device);
  post.mockRejectedValueOnce(new Error('busy'));
  await expect(adapter.syncScheduledAlarms(planOf('a', 'b'))).rejects.toThrow('busy');
  posted();
  await adapter.syncScheduledAlarms(planOf('a', 'b'));
  expect(posted()).toEqual(['kalvio_a_pri']);
});

it('leaves the other reminders ringing when the app is ended half-way', async () => {
  const { device, scheduled, post } = openPhone();
  await createNotificationAdapter(device).syncScheduledAlarms(planOf('a', 'b', 'c'));
  post.mockReturnValueOnce(new Promise(() => {}));
  void createNotificationAdapter(device).syncScheduledAlarms(planOf('b', 'c'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(scheduled.map(({ identifier }) => identifier)).toEqual([
    'kalvio_a_pri',
    'kalvio_b_pri',
    'kalvio_c_pri',
  ]);
});

it('does not take away a test that is about to ring', async () => {
  const { device, scheduled } = openPhone();
  const adapter = createNotificationAdapter(device);
  await adapter.sendTestNotification('Test', '');
  await adapter.sendTestIntakeNotification(anAlarm());
  await adapter.syncScheduledAlarms([]);
  expect(scheduled).toHaveLength(2);
});
