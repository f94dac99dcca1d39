import { afterEach, expect, test, vi } from 'vitest';
import { aCourse, aSlot } from '../../../tests/fixtures/smallFamily';
import type { IntakeSlot } from '../records/course';
import { evaluatePrnAvailability, extractTimeHHmm } from './asNeeded';

afterEach(() => void vi.unstubAllEnvs());

const takenAt = (...times: string[]): IntakeSlot[] =>
  times.map((takenAtIso) => aSlot({ scheduledTimeIso: null, status: 'TAKEN', takenAtIso }));

const asNeeded = (maxPerDay: number, minIntervalHours: number) =>
  aCourse({ schedule: { kind: 'PRN', maxPerDay, minIntervalHours } });

test.each<[now: string, today: string[], yesterday: string[], hours: number, next: string | null]>([
  ['14:00', ['08:00', '12:30'], [], 4, '16:30'],
  ['16:30', ['08:00', '12:30'], [], 4, null],
  ['02:00', [], ['10:00', '23:00'], 6, '05:00'],
  ['05:00', [], ['23:00'], 6, null],
  ['23:00', ['22:00'], [], 4, '02:00'],
  ['08:00', ['09:00'], [], 4, null],
  ['08:20', ['08:00'], [], 0, '08:30'],
  ['07:00', [], ['08:00'], 48, '08:00'],
])('at %s, after %j and yesterday %j, every %s hours: next at %s', (now, today, yesterday, hours, next) => {
  expect(evaluatePrnAvailability(asNeeded(5, hours), takenAt(...today), now, takenAt(...yesterday))).toEqual({
    takenToday: today.length,
    maxPerDay: 5,
    allowedNow: next === null,
    reachedDailyLimit: false,
    nextAllowedTime: next,
  });
});

test('the day has its limit, whatever the time; yesterday and other courses don’t count for it', () => {
  const taken = takenAt('08:00', '12:00');
  const others = [aSlot({ medicationId: 'another', status: 'TAKEN' }), aSlot({ status: 'PRN' })];
  const result = (max: number) =>
    evaluatePrnAvailability(asNeeded(max, 1), [...taken, ...others], '23:00', taken);
  expect(result(2)).toMatchObject({ allowedNow: false, reachedDailyLimit: true, nextAllowedTime: null });
  expect(result(3)).toMatchObject({ takenToday: 2, allowedNow: true, reachedDailyLimit: false });
});

test('a scheduled course has no such limits', () => {
  expect(evaluatePrnAvailability(aCourse(), takenAt('08:00'), '08:01')).toEqual({
    takenToday: 0,
    maxPerDay: 6,
    allowedNow: true,
    reachedDailyLimit: false,
    nextAllowedTime: null,
  });
});

test.each([
  ['08:05', '08:05'],
  [' 9:05 ', '9:05'],
  ['2024-03-05T06:30', '06:30'],
  ['2024-03-05T06:30:00Z', '12:15'],
  ['2024-03-05t06:30:00.123z', '12:15'],
  ['2024-03-05T06:30+0300', '09:15'],
  ['2024-03-05T23:30-05:00', '10:15'],
  ['2024-13-45T06:30Z', '06:30'],
  ['noon', 'noon'],
])('the taken time "%s" is %s in Kathmandu', (text, time) => {
  vi.stubEnv('TZ', 'Asia/Kathmandu');
  expect(extractTimeHHmm(text)).toBe(time);
});
