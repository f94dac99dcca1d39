/*
 * Exercises the adapter made by createNotificationAdapter from end to end, on a scripted device
 * instead of a phone. A test may hand the device an alarm module with a few functions, then plays
 * the outside world through it: native events, received notifications, taps, a launch tap. It
 * checks what the adapter returns, what its listeners were called with and which notifications are
 * still presented. The clock is faked before each test and stands still unless a test advances it,
 * so ids and times derived from the current time can be compared exactly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { KalvioAlarmModule, NativeAlarmCapabilities } from '@/platform/nativeModules/types';
import type { PostedNotification } from '@/platform/notifications/types';
import { createNotificationAdapter } from './notificationAdapter';
import { computeSlotNotificationIdentifiers } from './slotIdentifiers';
import { anAlarm, createScriptedDevice } from './testing/scriptedDevice';

/**
 * The date text has no zone, so it is read as local time, just like the faked clock below: a
 * posted notification is dated exactly now. Changes replace whole fields, so a given data object
 * drops the default slotId.
 */
const posted = (changes: Partial<PostedNotification> = {}): PostedNotification => ({
  identifier: 'n1',
  title: 'Aspirin',
  body: '08:00',
  data: { slotId: 'slot_a' },
  channelId: null,
  dateMs: new Date('2026-03-10T08:00').getTime(),
  ...changes,
});
const updatePush = posted({ identifier: 'u1', title: 'New version', data: { type: 'app_update' } });
/** Lets what was started without waiting come to its end. */
const settle = () => vi.advanceTimersByTimeAsync(0);

// Must run before an adapter is created, because the expected values below call Date.now()
// themselves and have to get the same instant as the adapter.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-10T08:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

// Runs the same expectations twice: with a module in which any property is a function that
// rejects, and with no module at all. Callers thus get the same neutral answers in both cases and
// need not tell them apart.
it('keeps every member working when the module fails in all it does', async () => {
  const broken = new Proxy({}, { get: () => () => Promise.reject(new Error('dead')) }) as KalvioAlarmModule;
  for (const module of [broken, null]) {
    const adapter = createNotificationAdapter(createScriptedDevice(module).device);
    expect(await adapter.drainPendingIntakeActions()).toEqual([]);
    expect(await adapter.drainFiredNativeAlarms()).toEqual([]);
    expect(await adapter.listSystemSounds()).toEqual([]);
    expect(await adapter.pickSystemSound()).toBeNull();
    expect(await adapter.previewSound('BELL')).toBe(false);
    expect(await adapter.showTestIntakeBanner(anAlarm())).toBe(false);
    expect(await adapter.openExactAlarmSettings()).toBe(false);
    // Unlike the banner two lines above, the test notification is expected to succeed even when
    // the module fails or is absent.
    expect(await adapter.sendTestIntakeNotification(anAlarm())).toBe(true);
    expect(await adapter.getNativeAlarmCapabilities()).toMatchObject({
      sdkInt: 0,
      canUseFullScreenIntent: false,
    });
    // These last calls have no result to compare. They pass when nothing is thrown and no awaited
    // promise rejects.
    adapter.stopSoundPreview();
    await adapter.ackPendingIntakeAction('a');
    await adapter.cancelAllAlarms();
  }
});

// Each row holds a name, what the module reports and what must come out. The second row shows the
// filtering: GONG is not among the known sounds and goes, and the empty channel name goes while
// "x" stays.
it.each<[string, NativeAlarmCapabilities, object]>([
  [
    'the first module',
    { sdkInt: 30 },
    { supportedBuiltInSounds: ['SOFT_CHIME', 'GENTLE_TONE', 'BIRDS', 'BELL'], manufacturer: '', sdkInt: 30 },
  ],
  [
    'a module with other sounds',
    {
      supportedBuiltInSounds: ['GONG', 'SOFT_CHIME'],
      disabledChannels: ['', 'x'],
      notificationsEnabled: false,
    },
    { supportedBuiltInSounds: ['SOFT_CHIME'], disabledChannels: ['x'], notificationsEnabled: false },
  ],
  ['a page', { supportsSystemSoundPicker: false }, { supportsSystemSoundPicker: false }],
])('reads the capabilities of %s', async (_, reported, expected) => {
  const { device } = createScriptedDevice({ getCapabilities: async () => reported });
  const capabilities = await createNotificationAdapter(device).getNativeAlarmCapabilities();
  // The row's expectations are spread last, so they override the two defaults: the third row turns
  // the sound picker to false. Arrays must match in full here, which is why a leftover GONG would
  // fail.
  expect(capabilities).toMatchObject({ supportsSystemSoundPicker: true, dndActive: false, ...expected });
  // An unreported value has to be absent, not merely undefined, and toMatchObject would not notice
  // an additional field.
  expect('isIgnoringBatteryOptimizations' in capabilities).toBe(false);
});

it('puts alarms that rang into the log, but no tests', async () => {
  // The first three elements must leave no trace: the test slot, a blank slot id and null. The
  // other two are a repeated intake and a care event that carries neither a time nor a name.
  const fired = [
    { slotId: 'test_preview_slot', firedAtMs: 1 },
    { slotId: ' ' },
    null,
    {
      slotId: 'slot_a',
      firedAtMs: 120_500,
      medicationName: 'Aspirin',
      scheduledTime: '08:00',
      doseLabel: '1 tab.',
      memberName: ' Anna ',
      isRepeat: true,
    },
    { slotId: 'care_e1', medicationId: 'e1' },
  ];
  const { device } = createScriptedDevice({ drainFiredAlarms: async () => JSON.stringify(fired) });
  // The number in an id is the minute of ringing: 120500 ms / 60000, rounded down, gives 2. The
  // care event has no firedAtMs, so the current time stands in for both its id and createdAtMs.
  // The name " Anna " comes out trimmed.
  expect(await createNotificationAdapter(device).drainFiredNativeAlarms()).toEqual([
    {
      id: 'native:slot_a:2',
      category: 'INTAKE',
      severity: 'warning',
      title: 'Dose time: Aspirin',
      body: 'Anna · 1 tab. · at 08:00',
      createdAtMs: 120_500,
      slotId: 'slot_a',
      route: '/intake/slot_a',
    },
    {
      id: `native:care_e1:${Math.floor(Date.now() / 60_000)}`,
      category: 'INTAKE',
      severity: 'info',
      title: 'Care event: Care event',
      body: 'Kalvio reminder',
      createdAtMs: Date.now(),
      careEventId: 'e1',
      route: '/care-event/e1',
    },
  ]);
});

it('passes on what the module reports, and drops what is damaged', () => {
  const { device, emitNative } = createScriptedDevice();
  const onDue = vi.fn();
  const onAction = vi.fn();
  const stop = createNotificationAdapter(device).subscribeNativeIntakeEvents({ onDue, onAction });
  emitNative('KalvioIntakeDue', '{"slotId":"slot_a","isRepeat":true}');
  // Covers four kinds of damage: text that is not JSON, null, an empty slot id and a bare number.
  // None may throw, since the events after them still have to arrive.
  for (const damaged of ['{', 'null', '{"slotId":""}', '7']) emitNative('KalvioIntakeDue', damaged);
  // An action event that doesn't say which action was taken is dropped as well; the next one is
  // complete and gets through.
  emitNative('KalvioIntakeAction', '{"slotId":"slot_a"}');
  emitNative('KalvioIntakeAction', '{"slotId":"slot_a","action":"TAKE"}');
  stop();
  emitNative('KalvioIntakeDue', '{"slotId":"slot_b"}');
  // Comparing the whole call list also proves that the damaged events, and the one sent after
  // stop(), reached nobody.
  expect(onDue.mock.calls).toEqual([[{ slotId: 'slot_a', isRepeat: true }]]);
  expect(onAction.mock.calls).toEqual([[{ slotId: 'slot_a', action: 'TAKE' }]]);
});

it('takes away every notification of an intake', async () => {
  const dismissNotificationsForSlot = vi.fn(async () => {});
  const { device, receive, presentedIdentifiers } = createScriptedDevice({ dismissNotificationsForSlot });
  const adapter = createNotificationAdapter(device);
  // Posts three notifications: one that can be recognised by its identifier alone, one by the
  // slotId in its data alone, and one of another slot that has to survive.
  const show = () => {
    const ofModule = computeSlotNotificationIdentifiers({ slotId: 'slot_a' }).at(-1)!;
    for (const [identifier, slotId] of [
      [ofModule, undefined],
      ['made-up', 'slot_a'],
      ['other', 'slot_b'],
    ] as const) {
      receive(posted({ identifier, data: slotId ? { slotId } : null }));
    }
  };

  show();
  await adapter.dismissSlotNotifications('slot_a', { dateIso: '2026-03-10' });
  expect(presentedIdentifiers()).toEqual(['other']);
  // Details that the caller leaves out reach the module as null, not undefined.
  expect(dismissNotificationsForSlot).toHaveBeenCalledWith('slot_a', null, '2026-03-10', null);

  show();
  await adapter.dismissNotificationsForResolvedSlots([{ slotId: 'slot_a' }, { slotId: '' }]);
  // "other" is there twice because the one from the first round was never dismissed and show()
  // posted it again.
  expect(presentedIdentifiers()).toEqual(['other', 'other']);
  // Still one call: this module has no listShownSlotIds, so dismissing resolved slots did not turn
  // to it. The next test supplies that function.
  expect(dismissNotificationsForSlot).toHaveBeenCalledTimes(1);

  await adapter.dismissAllNotifications();
  expect(presentedIdentifiers()).toEqual([]);
});

it('finds the settled intakes among those that a module shows by itself', async () => {
  const dismissNotificationsForSlot = vi.fn(async () => {});
  const listShownSlotIds = async () => ['slot_a', 'slot_b'];
  const { device } = createScriptedDevice({ dismissNotificationsForSlot, listShownSlotIds });
  // slot_b is shown too but isn't among the resolved slots, so it must not be dismissed.
  await createNotificationAdapter(device).dismissNotificationsForResolvedSlots([{ slotId: 'slot_a' }]);
  expect(dismissNotificationsForSlot.mock.calls).toEqual([['slot_a', null, null, null]]);
});

it('hands an update push to the app while it is in front, and shows it otherwise', () => {
  const { device, receive } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  const onUpdate = vi.fn();
  // Registered first on purpose: a listener that throws must not keep the next one from being
  // called.
  adapter.subscribeForegroundUpdatePush(() => {
    throw new Error('one listener');
  });
  adapter.subscribeForegroundUpdatePush(onUpdate);

  // receive() tells whether the notification gets displayed; false means that the app took it
  // over.
  expect(receive(updatePush)).toBe(false);
  expect(onUpdate).toHaveBeenCalledWith({ type: 'app_update' });
  expect(receive(posted())).toBe(true);
  device.appState.current = () => 'background';
  expect(receive(updatePush)).toBe(true);
  expect(onUpdate).toHaveBeenCalledTimes(1);
});

it('logs notifications as they arrive and those still shown', async () => {
  const { device, receive } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  const listener = vi.fn();
  const stop = adapter.subscribeIncomingNotifications(listener);
  receive(posted());
  // With neither title nor body there is nothing to log, so this one is missing from the
  // listener's calls and from the presented entries alike.
  receive(posted({ title: '', body: null }));
  stop();
  const entry = expect.objectContaining({ slotId: 'slot_a', title: 'Aspirin', category: 'INTAKE' });
  expect(listener.mock.calls).toEqual([[entry]]);
  expect(await adapter.getPresentedNotificationEntries()).toEqual([entry]);
});

it('reports a tap once, though it opened the app and reaches the listener too', async () => {
  const { device, setLaunchTap, tap, receive, presentedIdentifiers } = createScriptedDevice();
  const adapter = createNotificationAdapter(device);
  // The same tap is delivered by both routes, as the launch tap and through the listener, and must
  // be counted once.
  const theTap = { actionIdentifier: 'default', notification: posted() };
  receive(posted());
  setLaunchTap(theTap);
  const listener = vi.fn();
  const stop = adapter.subscribeNotificationTap(listener);
  tap(theTap);
  // A tap on a notification without data names no target, so the listener isn't told of it.
  tap({ ...theTap, notification: posted({ identifier: 'n2', data: null }) });
  // The launch tap is read asynchronously; without this wait a second report of it would go
  // unnoticed.
  await settle();
  expect(listener.mock.calls).toEqual([[{ slotId: 'slot_a' }]]);
  expect(presentedIdentifiers()).toEqual([]);
  expect(await device.notifications.getLaunchTap()).toBeNull();

  // After ten seconds an identical tap counts as a new one, so the suppression of doubles is
  // limited in time.
  await vi.advanceTimersByTimeAsync(10_000);
  tap(theTap);
  expect(listener).toHaveBeenCalledTimes(2);

  // The changed action makes this a tap not seen before, so suppression of doubles can't explain
  // the silence. Its reading is still under way when the listener unsubscribes, and the result
  // must then be discarded.
  setLaunchTap({ ...theTap, actionIdentifier: 'late' });
  stop();
  adapter.subscribeNotificationTap(listener)();
  await settle();
  expect(listener).toHaveBeenCalledTimes(2);
});
