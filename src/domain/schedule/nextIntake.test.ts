import { expect, test } from 'vitest';
import { aCourse, aSlot, FIRST_DAY as TODAY } from '../../../tests/fixtures/smallFamily';
import type { IntakeSlot } from '../records/course';
import { findNextIntake } from './nextIntake';

const TOMORROW = '2025-03-04';
const course = aCourse({
  schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] },
});

test.each<[name: string, now: string, slots: Partial<IntakeSlot>[], next: string]>([
  ['it is due, and open', '08:20', [{}], `${TODAY} 08:00`],
  ['it was missed long ago', '08:40', [{}], `${TODAY} 20:00`],
  ['it was taken early', '07:45', [{ status: 'TAKEN' }], `${TODAY} 20:00`],
  [
    'it was taken at its former time',
    '07:45',
    [{ scheduledTimeIso: '07:00', status: 'TAKEN' }],
    `${TODAY} 20:00`,
  ],
  ['it was skipped', '07:45', [{ status: 'MISSED' }], `${TODAY} 20:00`],
  [
    'it was moved to later that day',
    '08:20',
    [{ status: 'SNOOZED', oneTimeOverrideTimeIso: '09:15' }],
    `${TODAY} 09:15`,
  ],
  [
    'the last one was moved past midnight',
    '21:00',
    [
      {
        scheduledTimeIso: '20:00',
        status: 'SNOOZED',
        oneTimeOverrideDateIso: TOMORROW,
        oneTimeOverrideTimeIso: '00:30',
      },
    ],
    `${TOMORROW} 00:30`,
  ],
  [
    'all of the day are taken',
    '19:00',
    [{ status: 'TAKEN' }, { scheduledTimeIso: '20:00', status: 'TAKEN' }],
    `${TOMORROW} 08:00`,
  ],
])('the next intake when %s', (_name, now, slots, next) => {
  const found = findNextIntake(course, slots.map(aSlot), TODAY, now);
  expect(`${found?.dateIso} ${found?.timeIso}`).toBe(next);
});

test('no next intake for a course that rests, has ended or has no times', () => {
  const slot = aSlot({ status: 'SNOOZED', oneTimeOverrideTimeIso: '22:00' });
  expect(findNextIntake({ ...course, status: 'PAUSED' }, [slot], TODAY, '07:00')).toBeNull();
  expect(findNextIntake({ ...course, endDateIso: '2025-03-02' }, [], TODAY, '07:00')).toBeNull();
  const asNeeded = aCourse({ schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } });
  expect(findNextIntake(asNeeded, [], TODAY, '07:00')).toBeNull();
});
