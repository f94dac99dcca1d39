import { expect, test } from '@jest/globals';
import { aCourse, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { phone } from './device/phone';
import { pathname } from './onScreen';
import { openPhone, startAnotherActivity } from './openPhone';

const slot = aSlot();
const LINK = `kalvio://intake/${slot.id}`;

const content = { title: 'Ben', body: '', data: { route: '/profile/reminders' }, sound: false } as const;
const PUSH = {
  notification: { date: 1, request: { identifier: 'push', content, trigger: { channelId: '' } } },
};

test('what once opened the app does not open its screen again when the phone restores the app', async () => {
  phone.startLink = LINK;
  phone.startTap = PUSH;
  // As the run before has left them.
  phone.secure.set('kalvio_used_start_link', LINK);
  phone.secure.set('kalvio_used_start_tap', 'push 1');
  const family = aSnapshot({ medications: [aCourse()], intakeSlots: [slot] });
  await openPhone({ family, at: '2025-03-03T07:00:00' });
  expect(pathname()).toBe('/today');

  await startAnotherActivity(LINK);
  expect(pathname()).toBe(`/intake/${slot.id}`);

  phone.startTap = { notification: { ...PUSH.notification, date: 2 } };
  await startAnotherActivity(null);
  expect(pathname()).toBe('/profile/reminders');
  expect(phone.secure.get('kalvio_used_start_tap')).toBe('push 2');
});
