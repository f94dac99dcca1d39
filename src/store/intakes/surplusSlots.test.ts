import { expect, it } from 'vitest';
import { addDays } from '@/core/dates';
import type { Course, CycleSchedule, IntakeSlot } from '@/domain/records/course';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { withoutOutdatedSlots } from './surplusSlots';

it("yesterday's intake at a former time goes, when a device planned it that did not know the new one", () => {
  const yesterday = addDays(FIRST_DAY, -1);
  const course = aCourse({
    schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['09:00'] },
    startDateIso: yesterday,
    planSinceIso: yesterday,
  });
  const asPlanned = aSlot({ dateIso: yesterday, scheduledTimeIso: '09:00' });
  const family = aSnapshot({
    medications: [course],
    intakeSlots: [aSlot({ dateIso: yesterday }), asPlanned],
  });
  const now = { today: FIRST_DAY, time: '08:30' };
  expect(withoutOutdatedSlots(family, now).intakeSlots).toEqual([asPlanned]);
});

it.each<[string, time: string, Partial<IntakeSlot>, staysPutOff: boolean]>([
  ['goes when the new one is still to come', '21:30', {}, false],
  ['stays when the new one has passed, which rings no more', '22:30', {}, true],
  ['goes when the new one was taken', '22:30', { status: 'TAKEN' }, false],
  [
    'goes when one taken earlier counts for the new one',
    '22:30',
    { status: 'TAKEN', scheduledTimeIso: '20:30' },
    false,
  ],
])(
  'an evening dose put off until 23:00, whose time another device has moved, %s',
  (_, time, evening, staysPutOff) => {
    const course = aCourse({
      schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '22:00'] },
    });
    const putOff = aSlot({ scheduledTimeIso: '21:00', status: 'SNOOZED', oneTimeOverrideTimeIso: '23:00' });
    const family = aSnapshot({
      medications: [course],
      intakeSlots: [aSlot({ status: 'TAKEN' }), aSlot({ scheduledTimeIso: '22:00', ...evening }), putOff],
    });
    const { intakeSlots } = withoutOutdatedSlots(family, { today: FIRST_DAY, time });
    expect(intakeSlots.includes(putOff)).toBe(staysPutOff);
  },
);

const CYCLE: CycleSchedule = {
  kind: 'COURSE',
  takeDays: 3,
  pauseDays: 2,
  repeatCount: null,
  pauseStartMode: 'FROM_ACTUAL_INTAKE',
  times: ['08:00', '20:00'],
  titrationSteps: [],
};

it.each<[string, Partial<Course>, stays: boolean]>([
  ['stays when a late mark has moved its cycle', {}, true],
  ['goes when its course was paused elsewhere', { status: 'PAUSED' }, false],
  ['goes when its course was ended elsewhere', { endDateIso: '2025-03-05' }, false],
  ['goes when its time was changed elsewhere', { schedule: { ...CYCLE, times: ['08:00', '21:00'] } }, false],
  [
    'goes when its course rests by the plan',
    { schedule: { ...CYCLE, pauseStartMode: 'FROM_PLANNED_CYCLE_END' } },
    false,
  ],
])('the evening dose of a day that has begun %s', (_, changes, stays) => {
  const evening = aSlot({ dateIso: '2025-03-06', scheduledTimeIso: '20:00' });
  const family = aSnapshot({
    medications: [aCourse({ schedule: CYCLE, ...changes })],
    intakeSlots: [aSlot({ dateIso: '2025-03-05', status: 'TAKEN' }), evening],
  });
  const { intakeSlots } = withoutOutdatedSlots(family, { today: '2025-03-06', time: '09:00' });
  expect(intakeSlots.includes(evening)).toBe(stays);
});
