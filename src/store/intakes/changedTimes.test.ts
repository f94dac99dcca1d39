import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { Course } from '@/domain/records/course';
import { aCourse, aMedicine, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';
import { extendSnapshotRollingSlots } from './rollingSlots';
import { withoutOutdatedSlots } from './surplusSlots';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${FIRST_DAY}T08:30`) }));
afterEach(() => void vi.useRealTimers());

const at = (times: string[], course = aCourse()): Course => ({
  ...course,
  schedule: { kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times },
});

/** The first intake of the day is taken. */
async function afterFirstDose(times: string[]) {
  const { store } = await createTestStore(
    aSnapshot({ medications: [at(times)], cabinetMedicines: [aMedicine()] }),
  );
  const state = () => store.getState();
  await state().ensureRollingSlotsAndAlarms();
  const takenId = aSlot({ scheduledTimeIso: times[0] }).id;
  await state().markSlotTaken(takenId);
  return {
    state,
    takenId,
    async changeTo(changed: string[]) {
      await state().updateCourse(at(changed, state().snapshot.medications[0]));
      await state().ensureRollingSlotsAndAlarms();
      state().ensureSlotsForDate(FIRST_DAY);
    },
    askedFor: (dateIso = FIRST_DAY) =>
      state()
        .snapshot.intakeSlots.filter((slot) => slot.dateIso === dateIso && slot.status !== 'TAKEN')
        .map(({ scheduledTimeIso }) => scheduledTimeIso)
        .sort(),
  };
}

describe('a dose that was taken before its time was changed', () => {
  it.each([
    ['is not asked for again', ['08:00'], ['19:00'], []],
    ['counts for the nearest new time', ['08:00', '20:00'], ['09:00', '21:00'], ['21:00']],
    ['counts for one time only', ['08:00'], ['09:00', '21:00'], ['21:00']],
    ['counts for a new time, though an old one is nearer', ['08:00', '12:00'], ['12:00', '20:00'], ['12:00']],
    ['does not count for a time that was there before', ['08:00', '20:00'], ['20:00'], ['20:00']],
    ['counts for nothing else while its time stays', ['08:00'], ['08:00', '09:00'], ['09:00']],
  ])('%s', async (_case, before, after, open) => {
    const { changeTo, askedFor } = await afterFirstDose(before);
    await changeTo(after);
    expect(askedFor()).toEqual(open);
    expect(askedFor('2025-03-04')).toEqual(after);
    await changeTo(after);
    expect(askedFor()).toEqual(open);
  });

  it('is not asked for again when it was skipped at first, and marked after the change', async () => {
    const { state, takenId, changeTo, askedFor } = await afterFirstDose(['08:00']);
    await state().undoSlotTaken(takenId);
    await state().skipSlot(takenId, 'FORGOT');
    await changeTo(['19:00']);
    await state().markSlotTaken(takenId);
    expect(askedFor()).toEqual([]);
  });

  it('is asked for once, at the new time, when its mark is taken back', async () => {
    const { state, takenId, changeTo, askedFor } = await afterFirstDose(['08:00']);
    await changeTo(['19:00']);
    await state().undoSlotTaken(takenId);
    expect(askedFor()).toEqual(['19:00']);
    expect(state().snapshot.cabinetMedicines[0].remainingUnits).toBe(30);
  });
});

it.each<[when: string, now: string, time: string, open: string[]]>([
  ['the same evening', '03-03T22:10', '22:00', ['04 08:00', '04 22:00']],
  ['the same evening, with its time', '03-03T22:10', '21:00', ['04 08:00', '04 21:00']],
  ['in the morning', '03-04T07:10', '22:00', ['04 08:00', '04 22:00']],
  ['in the morning, with its time', '03-04T07:10', '21:00', ['04 08:00', '04 21:00']],
  [
    'to a time that evening that is still to come, which it gives way to',
    '03-03T22:10',
    '23:00',
    ['03 23:00', '04 23:00'],
  ],
])('a dose put off until the morning outlives an edit of its course %s', async (_, now, time, open) => {
  const { store } = await createTestStore(aSnapshot({ medications: [at(['22:00'])] }));
  const state = () => store.getState();
  await state().ensureRollingSlotsAndAlarms();
  vi.setSystemTime(new Date('2025-03-03T22:05'));
  await state().rescheduleSlot(aSlot({ scheduledTimeIso: '22:00' }).id, '08:00', '2025-03-04');
  vi.setSystemTime(new Date(`2025-${now}`));
  await state().updateCourse({ ...at([time], state().snapshot.medications[0]), mealRelation: 'AFTER_MEAL' });
  await state().ensureRollingSlotsAndAlarms();
  const moments = state().snapshot.intakeSlots.map((slot) => `${slotDate(slot).slice(-2)} ${slotTime(slot)}`);
  expect(moments.filter((moment) => moment < '05').sort()).toEqual(open);
});

it('two doses that were put off both outlive an edit of their times', async () => {
  const { store } = await createTestStore(aSnapshot({ medications: [at(['20:00', '22:00'])] }));
  const { ensureRollingSlotsAndAlarms, rescheduleSlot, updateCourse } = store.getState();
  await ensureRollingSlotsAndAlarms();
  vi.setSystemTime(new Date('2025-03-03T22:30'));
  await rescheduleSlot(aSlot({ scheduledTimeIso: '20:00' }).id, '07:00', '2025-03-04');
  await rescheduleSlot(aSlot({ scheduledTimeIso: '22:00' }).id, '09:00', '2025-03-04');
  await updateCourse(at(['19:00', '21:00']));
  const putOff = store.getState().snapshot.intakeSlots.filter(({ status }) => status === 'SNOOZED');
  expect(putOff.map(slotTime).sort()).toEqual(['07:00', '09:00']);
});

it.each([
  ['21:30', '21:30'],
  ['16:00', '21:00'],
])(
  'an evening dose, put off before it was due and moved to %s, is asked for once, at %s',
  async (time, asked) => {
    const { store } = await createTestStore(aSnapshot({ medications: [at(['08:00', '20:00'])] }));
    const { ensureRollingSlotsAndAlarms, rescheduleSlot, updateCourse } = store.getState();
    await ensureRollingSlotsAndAlarms();
    vi.setSystemTime(new Date('2025-03-03T17:00'));
    await rescheduleSlot(aSlot({ scheduledTimeIso: '20:00' }).id, '21:00');
    await updateCourse(at(['07:00', time]));
    const ofToday = store.getState().snapshot.intakeSlots.filter((slot) => slotDate(slot) === '2025-03-03');
    expect(ofToday.map(slotTime).sort()).toEqual(['07:00', asked]);
  },
);

it('of two doses put off, the one whose new time has passed still rings', async () => {
  const { store } = await createTestStore(aSnapshot({ medications: [at(['13:00', '16:00'])] }));
  const { ensureRollingSlotsAndAlarms, rescheduleSlot, updateCourse } = store.getState();
  await ensureRollingSlotsAndAlarms();
  await rescheduleSlot(aSlot({ scheduledTimeIso: '13:00' }).id, '22:00');
  await rescheduleSlot(aSlot({ scheduledTimeIso: '16:00' }).id, '23:00');
  await updateCourse(at(['07:00', '12:00']));
  const ofToday = store.getState().snapshot.intakeSlots.filter((slot) => slotDate(slot) === FIRST_DAY);
  expect(ofToday.map(slotTime).sort()).toEqual(['12:00', '23:00']);
});

it.each([
  ['Tuesday', '04 08:00', 2, '07:00', '04 08:00'],
  ['Tuesday', '04 20:00', 2, '17:00', '04 20:00'],
  ['Wednesday', '04 08:00', 3, '07:00', '05 08:00'],
  ['Thursday', '04 20:00', 4, '07:00', '06 08:00'],
  ['Tuesday', '05 20:00', 2, '07:00', '04 08:00'],
  ['Tuesday', '05 20:00', 2, '17:00', '05 20:00'],
  ['Sunday', '04 20:00', 7, '07:00', '04 20:00'],
])(
  "Monday's weekly dose, moved to %s after it was put off until %s, is asked for once on these days",
  async (_, putOffTo, weekday, now, asked) => {
    const onDay = (day: number) =>
      aCourse({ schedule: { kind: 'DAILY', daysOfWeek: [day], times: ['08:00'] } });
    const { store } = await createTestStore(aSnapshot({ medications: [onDay(1)] }));
    const { ensureRollingSlotsAndAlarms, rescheduleSlot, updateCourse } = store.getState();
    await ensureRollingSlotsAndAlarms();
    const [day, time] = putOffTo.split(' ');
    await rescheduleSlot(aSlot().id, time, `2025-03-${day}`);
    vi.setSystemTime(new Date(`2025-03-04T${now}`));
    await updateCourse(onDay(weekday));
    const moments = store
      .getState()
      .snapshot.intakeSlots.map((slot) => `${slotDate(slot).slice(-2)} ${slotTime(slot)}`);
    expect(moments.filter((moment) => moment < '09')).toEqual([asked]);
  },
);

it.each([
  ['Monday and Thursday', 'Tuesday and Thursday', [1, 4], [2, 4], ['05', '06']],
  ['Monday and Thursday', 'Tuesday and Friday', [1, 4], [2, 5], ['05', '07']],
  ['Monday alone', 'Monday and Friday', [1], [1, 5], ['05', '07']],
])(
  "Monday's dose, put off until Wednesday, is still asked for when %s becomes %s",
  async (_, __, former, weekdays, asked) => {
    const onDays = (daysOfWeek: number[]) =>
      aCourse({ schedule: { kind: 'DAILY', daysOfWeek, times: ['08:00'] } });
    const { store } = await createTestStore(aSnapshot({ medications: [onDays(former)] }));
    const { ensureRollingSlotsAndAlarms, rescheduleSlot, updateCourse } = store.getState();
    await ensureRollingSlotsAndAlarms();
    await rescheduleSlot(aSlot().id, '20:00', '2025-03-05');
    vi.setSystemTime(new Date('2025-03-05T10:00'));
    await updateCourse(onDays(weekdays));
    const days = store.getState().snapshot.intakeSlots.map((slot) => slotDate(slot).slice(-2));
    expect(days.filter((day) => day < '10').sort()).toEqual(asked);
  },
);

it('a dose put off until the morning outlives a pause that is taken back at once', async () => {
  const { store } = await createTestStore(aSnapshot({ medications: [at(['22:00'])] }));
  const { ensureRollingSlotsAndAlarms, rescheduleSlot, setCourseStatus } = store.getState();
  await ensureRollingSlotsAndAlarms();
  await rescheduleSlot(aSlot({ scheduledTimeIso: '22:00' }).id, '08:00', '2025-03-04');
  vi.setSystemTime(new Date('2025-03-04T07:00'));
  await setCourseStatus(aCourse().id, 'PAUSED');
  await setCourseStatus(aCourse().id, 'ACTIVE');
  expect(store.getState().snapshot.intakeSlots.some(({ status }) => status === 'SNOOZED')).toBe(true);
});

it.each([
  [8, '09:00', ['17:00']],
  // The dose of midnight now belongs to last night.
  [8, '07:00', ['15:00', '23:00']],
  [4, '07:00', ['11:00', '15:00', '19:00', '23:00']],
  [24, '22:00', []],
])(
  'every %i hours from 08:00, moved to %s after the morning dose, asks for %j',
  async (intervalHours, startTime, open) => {
    const from = (time: string) =>
      aCourse({
        startDateIso: '2025-03-01',
        schedule: { kind: 'EVERY_N_HOURS', intervalHours, startTime: time },
      });
    const { store } = await createTestStore(aSnapshot({ medications: [from('08:00')] }));
    const { ensureRollingSlotsAndAlarms, markBatchTaken, updateCourse } = store.getState();
    const ofToday = (status: string) =>
      store
        .getState()
        .snapshot.intakeSlots.filter((slot) => slot.dateIso === FIRST_DAY && slot.status === status);
    await ensureRollingSlotsAndAlarms();
    await markBatchTaken(ofToday('DUE').map(({ id }) => id));
    await updateCourse(from(startTime));
    await ensureRollingSlotsAndAlarms();
    expect(ofToday('DUE')).toEqual([]);
    expect(ofToday('UPCOMING').map(({ scheduledTimeIso }) => scheduledTimeIso)).toEqual(open);
    expect(withoutOutdatedSlots(store.getState().snapshot)).toBe(store.getState().snapshot);
  },
);

it('asks for the evening dose where the morning dose was taken at one time and skipped at another', () => {
  const family = aSnapshot({
    medications: [at(['09:00', '20:00'])],
    intakeSlots: [aSlot({ status: 'TAKEN' }), aSlot({ scheduledTimeIso: '09:00', status: 'MISSED' })],
  });
  const { snapshot } = extendSnapshotRollingSlots(family, FIRST_DAY, 1);
  expect(snapshot.intakeSlots.map(({ scheduledTimeIso }) => scheduledTimeIso)).toEqual([
    '08:00',
    '09:00',
    '20:00',
  ]);
});

it('takes away the coming intakes that a course no longer plans, however far ahead, but no moved one', () => {
  const moved = aSlot({ dateIso: '2025-03-05', status: 'SNOOZED', oneTimeOverrideTimeIso: '10:00' });
  const family = aSnapshot({
    medications: [at(['09:00'], aCourse({ endDateIso: '2025-03-04' }))],
    intakeSlots: [
      aSlot({ dateIso: '2025-03-04' }),
      moved,
      aSlot({ dateIso: '2025-04-01', scheduledTimeIso: '09:00' }),
    ],
  });
  expect(extendSnapshotRollingSlots(family).snapshot.intakeSlots).toMatchObject([
    moved,
    { dateIso: FIRST_DAY, scheduledTimeIso: '09:00' },
    { dateIso: '2025-03-04', scheduledTimeIso: '09:00' },
  ]);
});
