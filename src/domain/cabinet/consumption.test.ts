import { expect, test } from 'vitest';
import type { CycleSchedule, ScheduleConfig } from '../records/course';
import { computeDailyConsumption, computeStockForecast } from './consumption';

const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const times = ['08:00', '20:00'];
const CYCLE: CycleSchedule = {
  kind: 'COURSE',
  takeDays: 21,
  pauseDays: 7,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['09:00'],
  titrationSteps: [],
};

test.each<
  [schedule: ScheduleConfig, units: number, dose: number | undefined, daily: number | null | undefined]
>([
  [{ kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5], times }, 1, 1, 1.4286],
  [{ kind: 'DAILY', daysOfWeek: EVERY_DAY, times, slotDoses: { '20:00': 1000 } }, 1, 500, 3],
  [{ kind: 'DAILY', daysOfWeek: EVERY_DAY, times, slotDoses: { '20:00': 2 } }, 1, undefined, 3],
  [{ kind: 'DAILY', daysOfWeek: EVERY_DAY, times: ['08:00', '08:00'] }, 1, 1, 1],
  [{ kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00' }, 2, 1, 0.6667],
  [{ kind: 'EVERY_N_DAYS', intervalDays: 2, time: '', times }, 1, 1, 1],
  [{ kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '08:00' }, 1, 1, 3],
  [{ kind: 'EVERY_N_HOURS', intervalHours: 5, startTime: '08:00' }, 1, 1, 4.8],
  [{ kind: 'EVERY_N_HOURS', intervalHours: 36, startTime: '08:00' }, 1, 1, 1],
  [CYCLE, 1, 1, 0.75],
  [{ ...CYCLE, times: [] }, 1, 1, 0.75],
  [{ kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }, 1, 1, null],
  [JSON.parse('{"kind":"MOON_PHASE"}'), 1, 1, undefined],
])('%j uses %s units a time at a dose of %s: %s a day', (schedule, units, dose, daily) => {
  expect(computeDailyConsumption(schedule, units, dose)).toBe(daily);
});

test.each<[units: number, rate: number | null, exactDays: number, offset: number]>([
  [10, 3, 3.3, 4],
  [10, 2, 5, 5],
  [0.2, 1, 0.2, 0],
  [0, 1, 0, 0],
  [-3, 1, 0, 0],
])('%s units at %s a day last %s days', (units, rate, exactDays, endDateOffsetDays) => {
  expect(computeStockForecast(units, rate)).toEqual({ exactDays, endDateOffsetDays });
});

test('without a rate there is no forecast', () => {
  for (const rate of [0, -1, null, undefined, Number.NaN]) expect(computeStockForecast(10, rate)).toBeNull();
});
