/*
 * Pins down the text form of a schedule from both sides: well-formed lines must survive encoding
 * and decoding unchanged, and damaged ones must still give a usable schedule. The encoder answers
 * undefined for what it cannot write, while the decoder falls back to defaults and bounds.
 */
import { describe, expect, it } from 'vitest';
import type { ScheduleConfig } from '@/domain/records/course';
import { decodeScheduleConfig, encodeScheduleConfig } from './scheduleCode';

/**
 * The last table reuses this with some fields replaced: its take days, times and planned pause
 * start are also what those lines decode to.
 */
const cycle: ScheduleConfig = {
  kind: 'COURSE',
  takeDays: 21,
  pauseDays: 7,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['09:00'],
  titrationSteps: [
    { doseAmount: 1, durationValue: 7, isCycles: false },
    { doseAmount: 2.5, durationValue: 14, isCycles: true },
  ],
};

describe('a schedule and its line of text', () => {
  it.each<[string, ScheduleConfig]>([
    ['DAILY|1,3,5|08:00,20:00', { kind: 'DAILY', daysOfWeek: [1, 3, 5], times: ['08:00', '20:00'] }],
    ['EVERY_N_DAYS|3|09:00', { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00' }],
    [
      'EVERY_N_DAYS|3|09:00,21:00',
      { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00', times: ['09:00', '21:00'] },
    ],
    ['EVERY_N_HOURS|8|08:00', { kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '08:00' }],
    ['COURSE|21|7|INF|FROM_PLANNED_CYCLE_END|09:00|1:7:0;2.5:14:1', cycle],
    ['PRN|6|4', { kind: 'PRN', maxPerDay: 6, minIntervalHours: 4 }],
  ])('%s goes both ways', (text, schedule) => {
    expect(encodeScheduleConfig(schedule)).toBe(text);
    // The strict comparison also tells a missing key from an undefined one: a single time must
    // come back without a "times" list.
    expect(decodeScheduleConfig(text)).toStrictEqual(schedule);
  });

  it('sorts the weekdays, and leaves the list it was given alone', () => {
    const daysOfWeek = [5, 1, 3];
    expect(encodeScheduleConfig({ kind: 'DAILY', daysOfWeek, times: [] })).toBe('DAILY|1,3,5|');
    expect(daysOfWeek).toEqual([5, 1, 3]);
  });

  // The first has no matching case. The other two throw on the way, at reading the kind of null
  // and at joining a text as if it were a list; the encoder catches both.
  it.each(['{"kind":"LUNAR"}', 'null', '{"kind":"DAILY","daysOfWeek":[1],"times":"08:00"}'])(
    'has no text for %s, from a later version or damaged',
    (json) => {
      expect(encodeScheduleConfig(JSON.parse(json))).toBeUndefined();
    },
  );
});

describe('reading a text that is not as it should be', () => {
  const prn = { kind: 'PRN', maxPerDay: 6, minIntervalHours: 4 };

  // Zero counts as missing before the bounds apply: an interval of 0 days gives the default 2, not
  // the lowest value 1. Numbers beyond a bound are moved to it, so 10 doses a day become 6. "0x3"
  // holds a letter that no decimal has and gets the default, while "1e1" is read as 10. An unknown
  // kind is read as PRN with the fields that follow it.
  it.each([
    [undefined, prn],
    ['', prn],
    ['LUNAR|2', { ...prn, maxPerDay: 2 }],
    ['PRN|10|0.5', { kind: 'PRN', maxPerDay: 6, minIntervalHours: 1 }],
    ['PRN|0x3|1e1', { kind: 'PRN', maxPerDay: 6, minIntervalHours: 10 }],
    ['DAILY|7,1,9,x|8:00,09:30', { kind: 'DAILY', daysOfWeek: [7, 1], times: ['09:30'] }],
    ['DAILY||', { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['09:00'] }],
    [
      'EVERY_N_DAYS|0|10:00 , 18:00',
      { kind: 'EVERY_N_DAYS', intervalDays: 2, time: '10:00', times: ['10:00', '18:00'] },
    ],
    ['EVERY_N_DAYS|2.5', { kind: 'EVERY_N_DAYS', intervalDays: 2.5, time: '09:00' }],
    ['EVERY_N_HOURS|30|25:99', { kind: 'EVERY_N_HOURS', intervalHours: 24, startTime: '25:99' }],
    [
      'COURSE|21|0|3|FROM_ACTUAL_INTAKE||0:0:1',
      {
        ...cycle,
        pauseDays: 0,
        repeatCount: 3,
        pauseStartMode: 'FROM_ACTUAL_INTAKE',
        titrationSteps: [{ doseAmount: 1, durationValue: 7, isCycles: true }],
      },
    ],
    ['COURSE|21', { ...cycle, titrationSteps: [] }],
    ['COURSE|21|x|0', { ...cycle, pauseDays: 0, repeatCount: 1, titrationSteps: [] }],
  ])('%s', (text, schedule) => {
    expect(decodeScheduleConfig(text)).toStrictEqual(schedule);
  });
});
