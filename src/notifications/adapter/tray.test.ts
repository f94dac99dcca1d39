import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createNotificationAdapter } from '../notificationAdapter';
import { anAlarm, createScriptedDevice } from '../testing/scriptedDevice';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-10T00:05') }));
afterEach(() => void vi.useRealTimers());

async function shownAfterHandover(state: 'active' | 'background'): Promise<string[]> {
  const { device, receive, presentedIdentifiers } = createScriptedDevice();
  device.appState.current = () => state;
  for (const [identifier, shownAt, data] of [
    ['kalvio_noon_pri', '2026-03-09T12:00', { slotId: 'noon' }],
    ['kalvio_night_pri', '2026-03-09T23:30', { slotId: 'night' }],
    ['kalvio_plan_end', '2026-03-09T23:40', { route: '/today' }],
    ['nudge', '2026-03-09T13:00', { type: 'family_reminder' }],
    ['update', '2026-03-09T14:00', { type: 'app_update' }],
  ] as const) {
    receive({ identifier, title: 'T', body: '', data, channelId: null, dateMs: Date.parse(shownAt) });
  }
  await createNotificationAdapter(device).syncScheduledAlarms([anAlarm()]);
  return presentedIdentifiers();
}

it('takes away what has rung on a past day once somebody is in the app, but not what has just rung', async () => {
  expect(await shownAfterHandover('active')).toEqual(['kalvio_night_pri', 'update']);
  expect(await shownAfterHandover('background')).toHaveLength(5);
});

it('leaves out follow-ups only where places are short, and never a dose or the way to a visit', async () => {
  const doses = Array.from({ length: 13 }, (_, index) => `dose${index}`);
  const plan = [
    ...doses.map((slotId) => anAlarm({ slotId })),
    ...doses.map((slotId) =>
      anAlarm({
        slotId,
        isRepeat: true,
        alarmKind: 'repeat_1',
        triggerAtMillis: Date.parse('2026-03-10T08:10'),
      }),
    ),
    anAlarm({
      slotId: 'care_visit',
      isPreReminder: true,
      alarmKind: 'pre',
      triggerAtMillis: Date.parse('2026-03-10T08:20'),
    }),
  ];
  const postedWith = (mostShown: number) =>
    createNotificationAdapter(createScriptedDevice(null, mostShown).device).syncScheduledAlarms(plan);
  expect(await postedWith(50)).toBe(27);
  expect(await postedWith(25)).toBe(21);
  expect(await postedWith(10)).toBe(14);
});
