import { expect, it } from 'vitest';
import { aSlot } from '../../../tests/fixtures/smallFamily';
import { computeSlotDelayMinutes, normalizeClockTime } from './clockTimes';

it.each([
  ['8:05', '08:05'],
  [' 08:05:30 ', '08:05'],
  ['2026-03-01T08:07:00', '08:07'],
  ['2026-03-01', null],
  ['soon', null],
  ['', null],
  [null, null],
])('reads the time of %j as %j', (stored, time) => {
  expect(normalizeClockTime(stored)).toBe(time);
});

it.each([
  ['08:00', '8:31', 31],
  ['08:00', '07:53', -7],
  ['23:50', '00:10', 20],
  ['00:10', '23:50', -20],
  ['00:00', '12:00', 720],
  ['12:00', '00:00', -720],
  ['08:00', '24:10', null],
  ['08:00', null, null],
  [null, '08:00', null],
])('planned at %s and taken at %s, an intake is %s minutes late', (scheduledTimeIso, takenAtIso, delay) => {
  expect(computeSlotDelayMinutes(aSlot({ status: 'TAKEN', scheduledTimeIso, takenAtIso }))).toBe(delay);
});

it('measures the delay against the time to which an intake was moved, and only once it is taken', () => {
  const slot = aSlot({ status: 'TAKEN', oneTimeOverrideTimeIso: '09:00', takenAtIso: '09:10' });
  expect(computeSlotDelayMinutes(slot)).toBe(10);
  expect(computeSlotDelayMinutes({ ...slot, status: 'MISSED' })).toBeNull();
});
