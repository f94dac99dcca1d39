import { expect, it } from 'vitest';
import type { Course, CycleSchedule } from '@/domain/records/course';
import { aCourse, aMedicine, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { extendSnapshotRollingSlots } from './rollingSlots';

const momentsOf = (slots: { dateIso: string; scheduledTimeIso: string | null }[]) =>
  slots.map(({ dateIso, scheduledTimeIso }) => `${dateIso.slice(5)} ${scheduledTimeIso}`);

it.each([
  [0, 1],
  [8.9, 8],
  [30, 14],
])('plans %d days ahead as %d', (days, planned) => {
  const family = aSnapshot({ medications: [aCourse()] });
  const rolled = extendSnapshotRollingSlots(family, FIRST_DAY, days, '06:00');
  expect(rolled).toMatchObject({ addedCount: planned, changedCourseIds: [] });

  const again = extendSnapshotRollingSlots(rolled.snapshot, FIRST_DAY, days, '06:00');
  expect(again.snapshot).toBe(rolled.snapshot);
});

it('adds only the times that a day lacks, also where an intake was moved away', () => {
  const schedule = { kind: 'DAILY' as const, daysOfWeek: [1], times: ['08:00', '12:00', '20:00'] };
  const slots = [
    aSlot({ status: 'TAKEN' }),
    aSlot({ scheduledTimeIso: '12:00', status: 'SNOOZED', oneTimeOverrideDateIso: '2025-03-04' }),
  ];
  const family = aSnapshot({ medications: [aCourse({ schedule })], intakeSlots: slots });
  const { snapshot } = extendSnapshotRollingSlots(family, FIRST_DAY, 7, '06:00');
  expect(momentsOf(snapshot.intakeSlots)).toEqual(['03-03 08:00', '03-03 12:00', '03-03 20:00']);
});

it('gives today no second evening dose when the time was changed where it is tomorrow already', () => {
  const schedule = { kind: 'DAILY' as const, daysOfWeek: [1, 2], times: ['21:30'] };
  const family = aSnapshot({
    medications: [aCourse({ schedule, planSinceIso: '2025-03-04' })],
    intakeSlots: [aSlot({ scheduledTimeIso: '21:00' })],
  });
  const { snapshot } = extendSnapshotRollingSlots(family, FIRST_DAY, 2, '20:45');
  expect(momentsOf(snapshot.intakeSlots)).toEqual(['03-03 21:00', '03-04 21:30']);
});

it('gives an as-needed course one placeholder, for today', () => {
  const schedule = { kind: 'PRN' as const, maxPerDay: 3, minIntervalHours: 4 };
  const family = aSnapshot({ medications: [aCourse({ schedule })] });
  const { snapshot } = extendSnapshotRollingSlots(family, FIRST_DAY, 8, '06:00');
  expect(snapshot.intakeSlots).toMatchObject([{ dateIso: FIRST_DAY, scheduledTimeIso: null, status: 'PRN' }]);
  expect(snapshot.intakeSlots[0].id).toMatch(/^slot_course_paracetamol_2025-03-03_prn_[0-9a-f]{6}$/);
  expect(extendSnapshotRollingSlots(snapshot, FIRST_DAY, 8, '06:00').addedCount).toBe(0);
});

it('wakes paused courses and applies pending changes on their day', () => {
  const pendingUpdate = {
    effectiveDateIso: FIRST_DAY,
    doseAmount: 2,
    unitsPerIntake: 2,
    schedule: { kind: 'DAILY' as const, daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['09:00'] },
  };
  const courses: Course[] = [
    aCourse({ id: 'both', status: 'PAUSED', autoResumeDateIso: FIRST_DAY, pendingUpdate }),
    aCourse({ id: 'tomorrow', status: 'PAUSED', autoResumeDateIso: '2025-03-04' }),
  ];
  const family = aSnapshot({ medications: courses, cabinetMedicines: [aMedicine()] });

  const rolled = extendSnapshotRollingSlots(family, FIRST_DAY, 1, '06:00');

  expect(rolled).toMatchObject({ resumedCount: 1, promotedCount: 1, changedCourseIds: ['both'] });
  const [both, tomorrow] = rolled.snapshot.medications;
  expect(both).toMatchObject({
    status: 'ACTIVE',
    autoResumeDateIso: null,
    doseAmount: 2,
    dailyConsumption: 2,
    pendingUpdate: null,
  });
  expect(tomorrow).toBe(courses[1]);
  expect(momentsOf(rolled.snapshot.intakeSlots)).toEqual(['03-03 09:00']);
  expect(rolled.snapshot.cabinetMedicines[0].activeConsumers).toMatchObject([{ courseId: 'both' }]);
});

it('moves the next cycle when the last days of one were skipped, and only then takes slots away', () => {
  const cycle = (pauseStartMode: CycleSchedule['pauseStartMode']): CycleSchedule => ({
    kind: 'COURSE',
    takeDays: 3,
    pauseDays: 2,
    repeatCount: null,
    pauseStartMode,
    times: ['08:00'],
    titrationSteps: [],
  });
  // Day 1 was taken, days 2 and 3 skipped. The plan had a pause on days 4 and 5 and went on with day 6.
  const slots = [
    aSlot({ status: 'TAKEN' }),
    aSlot({ dateIso: '2025-03-04', status: 'MISSED' }),
    aSlot({ dateIso: '2025-03-05', status: 'MISSED' }),
    aSlot({ dateIso: '2025-03-08' }),
    aSlot({ dateIso: '2025-03-09' }),
    aSlot({ dateIso: '2025-03-10' }),
  ];
  const rollWith = (pauseStartMode: CycleSchedule['pauseStartMode']) =>
    extendSnapshotRollingSlots(
      aSnapshot({ medications: [aCourse({ schedule: cycle(pauseStartMode) })], intakeSlots: slots }),
      '2025-03-06',
      5,
      '06:00',
    );

  const actual = rollWith('FROM_ACTUAL_INTAKE');
  const open = actual.snapshot.intakeSlots.filter(({ status }) => status === 'UPCOMING');
  expect(momentsOf(open).sort()).toEqual(['03-06 08:00', '03-07 08:00', '03-08 08:00']);
  expect(actual.droppedCount).toBe(2);

  expect(rollWith('FROM_PLANNED_CYCLE_END')).toMatchObject({ addedCount: 0, droppedCount: 0 });
});
