/*
 * Pins down how typed minutes and picked times are read, above all at the edges where nothing may
 * be saved.
 */
import { expect, it } from 'vitest';
import { minutesForSwitch, minutesToApply } from './preReminder';
import { quietTimePatch } from './quietHours';

it.each([
  ['', 15],
  ['45', 45],
  ['0', null],
  ['soon', null],
  ['12.5', null],
  ['500', null],
])('"%s" is applied as %s minutes', (typed, expected) => {
  expect(minutesToApply(typed)).toBe(expected);
});

// In the third case neither number is usable: 0 is below the minimum, and a stored 0 counts as
// none, so 15 is saved.
it.each([
  ['12', 30, 12],
  ['', 30, 30],
  ['0', 0, 15],
  ['999', 30, 30],
])('the switch saves "%s" over %d stored minutes as %d', (typed, stored, expected) => {
  expect(minutesForSwitch(typed, stored)).toBe(expected);
});

it('a time that is none changes no quiet hours', () => {
  expect(quietTimePatch('start', '21:30')).toEqual({ quietStartHour: 21, quietStartMinute: 30 });
  expect(quietTimePatch('end', '07:05')).toEqual({ quietEndHour: 7, quietEndMinute: 5 });
  // Number turns the empty text into hour 0, so it is the missing minute that makes this null.
  expect(quietTimePatch('end', '')).toBeNull();
});
