import { expect, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { createEmptySnapshot } from './emptySnapshot';
import { DEFAULT_FAMILY_SETTINGS, DEFAULT_REMINDER_SETTINGS } from './settings';

test('a new family is one organizer in the active language', () => {
  syncI18nLocale('en');
  const snapshot = createEmptySnapshot();
  expect(snapshot).toMatchObject({ language: 'EN', spaceName: 'My space', schemaVersion: 3 });
  expect(snapshot.members).toHaveLength(1);
  expect(snapshot.members[0]).toMatchObject({ name: 'You', initials: 'YO', role: 'ORGANIZER', contact: '' });
  expect('accountUserId' in (snapshot.members[0] ?? {})).toBe(false);
  expect('achievementUnlocks' in snapshot).toBe(false);
});

test.each([
  ['anna maria lee', 'AM'],
  ['  bob ', 'B'],
  ['   ', 'YO'],
  ['', 'YO'],
])('initials of "%s" are %s', (name, initials) => {
  expect(createEmptySnapshot(name, undefined, undefined, 'en').members[0]?.initials).toBe(initials);
});

test.each([
  ['  Anna@Mail.Example ', 'anna@mail.example'],
  ['someone@local.invalid', ''],
  ['  Someone@LOCAL.invalid ', ''],
])('the account address "%s" becomes the contact "%s"', (email, contact) => {
  expect(createEmptySnapshot('A', 'B', { email }).members[0]?.contact).toBe(contact);
});

test('settings of one snapshot are its own', () => {
  const snapshot = createEmptySnapshot();
  snapshot.reminderSettings.advanceMinutes = 99;
  expect(DEFAULT_REMINDER_SETTINGS.advanceMinutes).toBe(0);
  expect(createEmptySnapshot().familySettings).toEqual(DEFAULT_FAMILY_SETTINGS);
});
