import { expect, it } from 'vitest';
import { DEFAULT_REMINDER_SETTINGS } from '@/domain/records/settings';
import { isWithinQuietHoursNow } from './quietHours';

it.each([
  ['22:00', 22, 8, true],
  ['07:59', 22, 8, true],
  ['08:00', 22, 8, false],
  ['21:59', 22, 8, false],
  ['09:00', 9, 17, true],
  ['16:59', 9, 17, true],
  ['17:00', 9, 17, false],
  ['23:00', 23, 23, false],
])('at %s, with quiet hours from %d to %d: %s', (time, quietStartHour, quietEndHour, isQuiet) => {
  const settings = { ...DEFAULT_REMINDER_SETTINGS, quietStartHour, quietEndHour };
  const moment = new Date(`2025-03-03T${time}`);
  expect(isWithinQuietHoursNow(settings, moment)).toBe(isQuiet);
  expect(isWithinQuietHoursNow({ ...settings, quietHoursEnabled: false }, moment)).toBe(false);
});
