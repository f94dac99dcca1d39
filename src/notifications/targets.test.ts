import { describe, expect, test } from 'vitest';
import {
  buildNotificationResponseDedupKey,
  isPresentedUpdateNotification,
  parseNotificationDeepLink,
  parseNotificationTarget,
} from './targets';

const NOW = 1_740_000_000_000;

/** "intake a": the kind and what it names. */
function outline(target: ReturnType<typeof parseNotificationTarget>): string | null {
  if (!target) return null;
  const { kind, ts, ...named } = target;
  expect(ts).toBe(String(NOW));
  return [kind, ...Object.values(named)].join(' ');
}

describe('the data of a notification', () => {
  test.each<[data: unknown, expected: string | null]>([
    [{ type: 'app_update', slotId: 'a', kind: 'apk' }, 'updates apk'],
    [{ route: '/app/profile/updates', updateKind: 'ota', kind: 'apk' }, 'updates ota'],
    [{ route: '/profile/updates' }, 'updates '],
    [{ type: 'push_test', slotId: 'a' }, 'reminders'],
    [{ route: '/app/profile/reminders' }, 'reminders'],

    [{ type: 'care_event', medicationId: ' e1 ' }, 'care_event e1'],
    [{ careEventId: 'e1', medicationId: 'e2', slotId: 'care_e3' }, 'care_event e1'],
    [{ slotId: 'care_e1' }, 'care_event e1'],
    [{ slotId: 'care_care_e1' }, 'care_event care_e1'],
    [{ type: 'care_event', slotId: 'e1' }, 'care_event e1'],
    [{ type: 'care_event', route: '/today' }, 'family_reminder'],
    [{ route: '/care-event/care%20e1?from=push#top', slotId: 'a' }, 'care_event care e1'],
    [{ route: '/care-event/new', slotId: 'a' }, 'intake a'],

    [{ slotId: ' a ', route: '/today' }, 'intake a'],
    [{ slotId: 'test_preview_slot' }, null],
    [{ slotId: 'test_preview_slot', route: '/app/intake/b' }, 'intake b'],
    [{ route: '/intake/test_preview_slot' }, null],
    [{ route: '/intake/' }, null],
    [{ route: '/intake/100%' }, 'intake 100%'],

    [{ type: 'family_reminder', reminderId: 'r1' }, 'family_reminder r1'],
    [{ type: 'medication_reminder' }, 'family_reminder'],
    [{ route: '/(tabs)/today' }, 'family_reminder'],
    [{ route: '/app/today' }, 'family_reminder'],

    [{ type: 'something_new', route: '/application/today' }, null],
    [{ slotId: 5, careEventId: {}, medicationId: ['x'], type: null, route: true }, null],
    [{}, null],
    [[{ slotId: 'a' }], null],
    ['slotId', null],
    [null, null],
    [undefined, null],
  ])('%o leads to %s', (data, expected) =>
    expect(outline(parseNotificationTarget(data, NOW))).toBe(expected),
  );

  test('a family reminder without an id has no such field', () => {
    expect(parseNotificationTarget({ type: 'family_reminder' }, NOW)).toEqual({
      kind: 'family_reminder',
      ts: String(NOW),
    });
  });
});

test.each<[url: unknown, expected: string | null]>([
  ['kalvio://intake/slot_a', 'intake slot_a'],
  ['KALVIO://App/Intake/Slot_A/more?x=1#y', 'intake Slot_A'],
  ['https://kalvio.example/app/intake/slot%5Fa%20b', 'intake slot_a b'],
  [' http://other.example:8080/intake/slot_a ', 'intake slot_a'],
  ['kalvio://care-event/e1?from=mail', 'care_event e1'],
  ['https://kalvio.example/care-event/%20', null],
  ['kalvio://care-event/new', null],
  ['kalvio://intake/test_preview_slot', null],
  ['kalvio://intake/%E0%A4%A', 'intake %E0%A4%A'],
  ['kalvio://profile/updates', 'updates '],
  ['https://kalvio.example/app/profile/updates?x', 'updates '],
  ['kalvio://profile/updates-old', null],
  ['kalvio://app/app/intake/a', null],
  ['https://kalvio.example?next=/intake/a', null],
  ['https://kalvio.example/x/intake/a', null],
  ['javascript://kalvio.example/intake/a', null],
  ['other://intake/a', null],
  ['/intake/a', null],
  ['', null],
  [null, null],
  [{ url: 'kalvio://intake/a' }, null],
])('the link %o leads to %s', (url, expected) =>
  expect(outline(parseNotificationDeepLink(url, NOW))).toBe(expected),
);

test.each([
  [
    { identifier: 'kalvio_a_pri', notificationDate: NOW + 0.7, data: { slotId: 'a' } },
    `kalvio_a_pri|default|${NOW}|a`,
  ],
  [{ identifier: ' ', actionIdentifier: 'open', notificationDate: Number.NaN, data: null }, 'anon|open|0|'],
  [{ data: { versionCode: 41, updateId: ' ', reminderId: 'r', slotId: 'a' } }, 'anon|default|0|r'],
])('the key of a tap: %o', (response, key) => expect(buildNotificationResponseDedupKey(response)).toBe(key));

describe('what tells an update notification', () => {
  test.each([
    { identifier: ' kalvio_update_apk_ready ' },
    { identifier: 'expo-notifications://foreign_notifications?tag=kalvio_app_update&id=7' },
    { channelId: 'kalvio_app_updates' },
    { channelId: 'kalvio_updates_bell_vib_v1' },
    { data: { type: 'app_update' } },
    { data: { route: '/app/profile/updates' } },
    { data: { tag: 'kalvio_app_update' } },
    { title: 'Доступно обновление Kalvio 2.4' },
    { title: ' KALVIO V2.4.0 Downloaded ' },
    { title: 'Kalvio v2.4.0 жүктелді' },
  ])('%o does', (notification) => expect(isPresentedUpdateNotification(notification)).toBe(true));

  test.each([
    { identifier: 'kalvio_update_', channelId: 'kalvio_family_reminders', title: 'Reminder from Anna' },
    { title: 'Kalvio v2.4.0' },
    { title: 'Your Kalvio v2.4.0 downloaded' },
    { title: null, identifier: null, channelId: null, data: null },
    {},
  ])('%o does not', (notification) => expect(isPresentedUpdateNotification(notification)).toBe(false));
});
