import { expect, it } from 'vitest';
import type { ScheduleConfig } from '@/domain/records/course';
import { damagedCopies } from '../../../../tests/fixtures/damagedCopies';
import { scheduleLabel } from './scheduleLabel';

const daily: ScheduleConfig = { kind: 'DAILY', daysOfWeek: [1], times: ['08:30', '20:30'] };

it.each<[ScheduleConfig, string]>([
  [daily, '08:30, 20:30'],
  [{ kind: 'EVERY_N_DAYS', intervalDays: 2, time: '09:00' }, '09:00'],
  // The single time no longer counts.
  [{ kind: 'EVERY_N_DAYS', intervalDays: 2, time: '09:00', times: ['10:00', '22:00'] }, '10:00, 22:00'],
  [{ kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '08:00' }, 'every 8h'],
  [{ kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }, 'as needed'],
])('%j reads "%s"', (schedule, label) => {
  expect(scheduleLabel(schedule, 'en')).toBe(label);
});

it('a damaged schedule stops no screen', () => {
  for (const damaged of damagedCopies({ schedule: daily }))
    expect(scheduleLabel(damaged.schedule, 'en')).toBe('as needed');
  for (const damaged of damagedCopies(daily)) expect(scheduleLabel(damaged, 'en')).toBeTypeOf('string');
});
