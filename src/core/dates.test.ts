/*
 * Pins down the date helpers: strict reading of dates, whole-day arithmetic, the local clock,
 * times of day and texts in four languages. Two pieces of shared state steer the results, the
 * process's time zone and the current language. Tests set them before calling the helpers, and the
 * hooks put the language, the zone and the real clock back in place between tests.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  addDays,
  addMinutesToTime,
  computeSnoozeTarget,
  daysBetween,
  formatExpiryMonthYear,
  formatFullDateLocalized,
  formatMonthYearLocalized,
  formatShortDateLocalized,
  isoDayOfWeek,
  isValidHHmm,
  localDateTimeToEpochMs,
  minutesToTime,
  nowTimeHHmm,
  pad2,
  parseIsoDate,
  shortWeekdayByIsoIndex,
  shortWeekdayLocalized,
  timeToMinutes,
  todayIso,
  toUtcMs,
  weekDatesAround,
} from './dates';
import { syncI18nLocale } from './texts';

/**
 * Zones on both sides of UTC, up to 14 hours ahead. Berlin and New York change their clocks during
 * 2024, the others do not.
 */
const ZONES = ['Europe/Minsk', 'Europe/Berlin', 'America/New_York', 'Asia/Almaty', 'Pacific/Kiritimati'];

const usualZone = process.env.TZ;

// The current language is module state, so a test that switches it would otherwise affect the next
// one.
beforeEach(() => {
  syncI18nLocale('en');
});

afterEach(() => {
  process.env.TZ = usualZone;
  vi.useRealTimers();
});

describe('parseIsoDate', () => {
  it.each([
    ['2024-02-29', { year: 2024, month: 2, day: 29 }],
    [' 1970-01-01\n', { year: 1970, month: 1, day: 1 }],
    ['2150-12-31', { year: 2150, month: 12, day: 31 }],
  ])('reads %j', (text, parts) => {
    expect(parseIsoDate(text)).toEqual(parts);
  });

  // The years 1899 and 2151 lie just outside the accepted range. The bare number gets past the
  // type on purpose, as stored records may hold anything: it must give null, not throw.
  it.each([
    '2024-3-1',
    '1899-12-31',
    '2151-01-01',
    '2024-02-30',
    '2023-02-29',
    '2024-04-31',
    '2024-00-10',
    '2024-13-01',
    '2024-05-00',
    '2024-05-01T00:00',
    '',
    null,
    undefined,
    20240301 as never,
  ])('rejects %j', (text) => {
    expect(parseIsoDate(text)).toBeNull();
  });
});

describe.each(ZONES)('whole days in %s', (zone) => {
  beforeEach(() => {
    process.env.TZ = zone;
  });

  it('never shift by a daylight-saving change', () => {
    expect(addDays('2024-02-28', 1)).toBe('2024-02-29');
    expect(addDays('2024-03-01', -1)).toBe('2024-02-29');
    expect(addDays('2024-12-31', 1)).toBe('2025-01-01');
    expect(addDays('1970-01-01', 1)).toBe('1970-01-02');
    // Berlin's 27 October 2024 has 25 hours: 48 hours after local midnight on the 26th it is still
    // 23:00 on the 27th. Counting from UTC midnight gives the 28th.
    expect(addDays('2024-10-26', 2)).toBe('2024-10-28');
    expect(daysBetween('2024-03-30', '2024-04-01')).toBe(2);
    expect(daysBetween('2024-04-01', '2024-03-30')).toBe(-2);
    expect(daysBetween('2024-03-09', '2024-03-11')).toBe(2);
  });

  it('know their weekday and week', () => {
    // For a Sunday `getUTCDay` gives 0, which becomes 7. The week therefore starts 1 - 7 = -6 days
    // away, on 26 February, and not on the next day.
    expect(isoDayOfWeek('2024-03-03')).toBe(7);
    expect(weekDatesAround('2024-03-03')).toEqual([
      '2024-02-26',
      '2024-02-27',
      '2024-02-28',
      '2024-02-29',
      '2024-03-01',
      '2024-03-02',
      '2024-03-03',
    ]);
  });
});

describe('the local clock', () => {
  // 21:30 UTC is already past midnight in Minsk, at UTC+3, but still afternoon in New York, at
  // UTC-5.
  it.each([
    ['Europe/Minsk', '2024-03-05', '00:30'],
    ['America/New_York', '2024-03-04', '16:30'],
  ])('reads one instant in %s as %s, %s, and leads back to it', (zone, date, time) => {
    process.env.TZ = zone;
    const instant = Date.UTC(2024, 2, 4, 21, 30);
    expect(todayIso(instant)).toBe(date);
    expect(nowTimeHHmm(instant)).toBe(time);
    expect(localDateTimeToEpochMs(date, time)).toBe(instant);
  });

  it('lets the platform settle a time that a daylight-saving change skips', () => {
    process.env.TZ = 'Europe/Berlin';
    // Clocks jump from 02:00 to 03:00 that night. `Date` applies the offset from before the jump,
    // UTC+1, which gives 01:30 UTC.
    expect(localDateTimeToEpochMs('2024-03-31', '02:30')).toBe(Date.UTC(2024, 2, 31, 1, 30));
    // Hours are not clamped here as in `timeToMinutes`: 25:00 rolls over to 01:00 on 1 April, by
    // then at UTC+2.
    expect(localDateTimeToEpochMs('2024-03-31', '25:00')).toBe(Date.UTC(2024, 2, 31, 23, 0));
  });

  it('stands in for a date that is not valid', () => {
    // The stopped clock makes both fallbacks predictable: today for `addDays`, the current instant
    // for `localDateTimeToEpochMs`.
    vi.useFakeTimers({ now: Date.UTC(2024, 2, 4, 12) });
    expect(addDays('soon', 1)).toBe('2024-03-05');
    expect(localDateTimeToEpochMs('soon', '09:00')).toBe(Date.now());
  });
});

it('gives invalid dates their fixed outcomes', () => {
  expect(toUtcMs('2024-02-30')).toBe(0);
  expect(daysBetween('2024-02-30', '2024-03-01')).toBe(0);
  expect(isoDayOfWeek('2024-02-30')).toBe(4);
  expect(shortWeekdayLocalized('2024-02-30', 'ru')).toBe('Чт');
  expect(formatShortDateLocalized('soon', 'ru')).toBe('soon');
  expect(formatFullDateLocalized('soon', 'ru')).toBe('soon');
  expect(formatExpiryMonthYear('soon')).toBeNull();
  expect(formatExpiryMonthYear(null)).toBeNull();
});

describe('times of day', () => {
  it.each([
    ['00:00', true],
    [' 23:59 ', true],
    ['24:00', false],
    ['12:60', false],
    ['9:00', false],
    ['', false],
    [null, false],
  ])('%j is valid: %s', (text, valid) => {
    expect(isValidHHmm(text)).toBe(valid);
  });

  // Hour and minute are clamped separately, so "-1:30" becomes hour 0 and minute 30 rather than a
  // negative time.
  it.each([
    ['08:05', 485],
    ['25:70', 1439],
    ['9', 540],
    ['-1:30', 30],
  ])('%j is minute %i', (text, minutes) => {
    expect(timeToMinutes(text)).toBe(minutes);
  });

  it('wrap into one day', () => {
    expect(minutesToTime(1440)).toBe('00:00');
    expect(minutesToTime(-1)).toBe('23:59');
    expect(minutesToTime(61.9)).toBe('01:01');
    expect(addMinutesToTime('23:50', 20)).toBe('00:10');
    expect(addMinutesToTime('00:10', -20)).toBe('23:50');
  });

  // 23:50 is minute 1430. A delay of 9.5 rounds to 10 and lands exactly on 1440, which already
  // counts as the next day; a negative delay counts as 0.
  it.each([
    [20, { dateIso: '2024-04-01', timeHHmm: '00:10', crossedMidnight: true }],
    [9.5, { dateIso: '2024-04-01', timeHHmm: '00:00', crossedMidnight: true }],
    [-5, { dateIso: '2024-03-31', timeHHmm: '23:50', crossedMidnight: false }],
    [2880, { dateIso: '2024-04-02', timeHHmm: '23:50', crossedMidnight: true }],
  ])('snoozed by %d minutes', (minutes, target) => {
    expect(computeSnoozeTarget('2024-03-31', '23:50', minutes)).toEqual(target);
  });
});

describe('texts', () => {
  it.each([
    ['en', 'Mar 5', 'Mar 5, 2024', 'March 2024', 'Tue'],
    ['RU', '5 мар', '05.03.2024', 'Март 2024', 'Вт'],
    ['by', '5 сак', '05.03.2024', 'Сакавік 2024', 'Аў'],
    ['kk-KZ', '5 нау', '05.03.2024', 'Наурыз 2024', 'Сс'],
  ])('are written in %s', (language, short, full, month, weekday) => {
    expect(formatShortDateLocalized('2024-03-05', language)).toBe(short);
    expect(formatFullDateLocalized('2024-03-05', language)).toBe(full);
    expect(formatMonthYearLocalized(2024, 2, language)).toBe(month);
    expect(shortWeekdayLocalized('2024-03-05', language)).toBe(weekday);
  });

  // The switch to Belarusian shows that the fallback is the current language and not a fixed
  // default.
  it.each([undefined, null, '', 'uk-UA'])('follow the current language for %j', (language) => {
    syncI18nLocale('be');
    expect(formatShortDateLocalized('2024-03-05', language)).toBe('5 сак');
  });

  it('bear odd indexes and numbers', () => {
    expect(shortWeekdayByIsoIndex(0, 'en')).toBe('Mon');
    expect(shortWeekdayByIsoIndex(8, 'en')).toBe('Mon');
    // Months count from 0 here, so 12 has no name and leaves an empty text before the space.
    expect(formatMonthYearLocalized(2024, 12, 'en')).toBe(' 2024');
    expect(formatExpiryMonthYear('2026-07-31')).toBe('07.2026');
    expect([7, 123, -4.9].map(pad2)).toEqual(['07', '123', '04']);
  });
});
