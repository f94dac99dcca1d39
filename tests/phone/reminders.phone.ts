import { beforeAll, expect, jest, test } from '@jest/globals';
import { ANDROID_MAX_PENDING_WINDOW } from '@/notifications/reminderPlan';
import { aCourse, aSnapshot } from '../fixtures/smallFamily';
import { phone, scheduledNotifications } from './device/phone';
import { pathname, takeComplaints } from './onScreen';
import { happen, leaveApp, openPhone, returnToApp, store, tapNotification, visit } from './openPhone';

const ASKS_TO_OPEN = 'Open Kalvio to keep your reminders coming';

const courseAt = (id: string, times: string[]) =>
  aCourse({ id, name: id, schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times } });

const courses = Array.from({ length: 8 }, (_, index) =>
  courseAt(`pill${index}`, ['08:00', '14:00', '23:00']),
);

const ringingAt = (localTime: string) =>
  scheduledNotifications().filter(({ atMs }) => atMs === Date.parse(localTime));

const endOfPlan = () =>
  scheduledNotifications().find(({ identifier }) => identifier.startsWith('kalvio_plan_end'))!;

beforeAll(() => openPhone({ family: aSnapshot({ medications: courses }), at: '2025-03-03T12:00:00' }));

test('a dose in the quiet hours makes no sound, but vibrates', () => {
  const [{ content, trigger }] = ringingAt('2025-03-03T23:00');
  const vibrationPattern = [0, 260, 140, 260];
  expect(content).toMatchObject({ sound: false, vibrate: vibrationPattern });
  expect(phone.channels.get(trigger.channelId)).toMatchObject({ sound: null, vibrationPattern });
});

test('with vibration off, none of them vibrates', async () => {
  await happen(() => store().updateReminderSettings({ vibrationEnabled: false }));
  expect(scheduledNotifications().length).toBeGreaterThan(0);
  expect(scheduledNotifications().filter(({ content }) => content.vibrate)).toEqual([]);
});

test('a full plan ends by asking to open the app, in place of the first doses that it cannot hold', () => {
  expect(scheduledNotifications().length).toBeLessThanOrEqual(ANDROID_MAX_PENDING_WINDOW);
  expect(endOfPlan().content.title).toBe(ASKS_TO_OPEN);
  expect(ringingAt('2025-03-06T14:00')).toHaveLength(courses.length);
  expect(ringingAt('2025-03-06T14:10')).toEqual([endOfPlan()]);
});

test('its tap leads to Today, and the reminders go on', async () => {
  await visit('/cabinet');
  await leaveApp();
  const asking = endOfPlan();
  jest.setSystemTime(asking.atMs + 60_000);
  await returnToApp();
  await tapNotification(asking);
  expect(pathname()).toBe('/today');
  expect(ringingAt('2025-03-09T08:00')).toHaveLength(courses.length);
});

test('a plan with room asks when its week is over', async () => {
  for (const { id } of courses.slice(1)) await happen(() => store().setCourseStatus(id, 'COMPLETED'));
  expect(ringingAt('2025-03-13T14:00')).toHaveLength(1);
  expect(ringingAt('2025-03-13T23:00')).toMatchObject([{ content: { title: ASKS_TO_OPEN } }]);
});

test('nothing asks when no dose lies ahead', async () => {
  await happen(() => store().setCourseStatus(courses[0].id, 'COMPLETED'));
  expect(scheduledNotifications()).toEqual([]);
  expect(takeComplaints()).toEqual([]);
});

test('the app starts anew when it finds the phone in another time zone, and only then', async () => {
  const restarts = () => phone.calls.filter(([name]) => name === 'restart');
  await leaveApp();
  await returnToApp();
  expect(restarts()).toEqual([]);

  await leaveApp();
  phone.timeZone = 'Asia/Almaty';
  await returnToApp();
  expect(restarts()).toHaveLength(1);
});
