import { expect, test } from '@jest/globals';
import { findBrowserOnly } from './browserOnly';
import { phone, scheduledNotifications } from './device/phone';
import { pathname, takeComplaints, texts } from './onScreen';
import { enter, openPhone, press, tapNotification } from './openPhone';

async function pressOn(...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) {
    await press(name);
    expect(findBrowserOnly()).toEqual([]);
  }
}

test('a new phone: from the first page to a reminder, and from its tap to the intake', async () => {
  await openPhone({ at: '2025-03-03T12:00:00' });
  expect(texts()).not.toContain('Sign in with Passkey');
  await pressOn(/Set up your first space/, 'Continue', 'Continue');
  await enter(/Medication name/, 'Aspirin');
  await pressOn('Continue', 'Continue');
  expect(texts().join()).not.toMatch(/exact alarms|even in battery-saving/);
  await pressOn('Allow and continue', 'Save and continue', 'Open schedule');
  expect(pathname()).toBe('/today');

  const [reminder] = scheduledNotifications();
  expect(reminder.atMs).toBe(Date.parse('2025-03-04T08:30:00'));
  expect(phone.channels.get(reminder.trigger.channelId)?.sound).toBe('kalvio_soft_chime.wav');

  await tapNotification(reminder);
  expect(texts()).toEqual(expect.arrayContaining(['Intake details', 'Aspirin']));
  expect(takeComplaints()).toEqual([]);
});
