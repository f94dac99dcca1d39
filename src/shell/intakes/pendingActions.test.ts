import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addDays } from '@/core/dates';
import type { CareEvent } from '@/domain/records/care';
import type { IntakeSlot } from '@/domain/records/course';
import type { PendingIntakeAction } from '@/notifications/types';
import { addStockedCourse, createTestFamily, settle, slotsOn } from '@/store/testing/createTestFamily';
import { createTestStore } from '@/store/testing/createTestStore';
import { createMemorySecureStorage } from '@/store/testing/memorySecureStorage';
import { createSilentNotifications } from '@/store/testing/silentNotifications';
import { aCourse, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestServices } from '../testing/createTestServices';
import { createPendingActions } from './pendingActions';

const PRESSED_AT = new Date(`${FIRST_DAY}T08:31:00`).getTime();
const NEXT_WEEK = '2025-03-10';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${FIRST_DAY}T19:00:00`) }));
afterEach(() => void vi.useRealTimers());

function anAction(overrides: Partial<PendingIntakeAction> = {}): PendingIntakeAction {
  return { actionId: 'a1', slotId: aSlot().id, action: 'TAKE', timestampMs: PRESSED_AT, ...overrides };
}

async function setUp(medications = [aCourse()], intakeSlots = [aSlot()]) {
  const acknowledged: string[] = [];
  const family = aSnapshot({ members: [aMember()], medications, intakeSlots });
  const test = await createTestServices(family, {
    notifications: { ackPendingIntakeAction: async (id) => void acknowledged.push(id) },
  });
  const slots = () => test.store.getState().snapshot.intakeSlots;
  return { ...test, ...createPendingActions(test.services), acknowledged, slots };
}

describe('an intake taken from its alarm', () => {
  it('is recorded once, at the time of the press, whichever way it arrives', async () => {
    const { handleNativeIntakeAction, drain, services, slots, saved, acknowledged } = await setUp();
    vi.spyOn(services.notifications, 'drainPendingIntakeActions').mockResolvedValue([anAction()]);
    await Promise.all([handleNativeIntakeAction(anAction()), drain()]);
    await drain();
    expect(slots()).toMatchObject([{ status: 'TAKEN', takenAtIso: '08:31' }]);
    expect((await saved()).outbox).toHaveLength(1);
    expect(acknowledged).toEqual(['a1']);
  });

  it.each([
    ['no time', 0],
    ['a time in the future', PRESSED_AT + 86_400_000],
  ])('counts as taken now when the press has %s', async (_case, timestampMs) => {
    const { handleNativeIntakeAction, slots } = await setUp();
    await handleNativeIntakeAction(anAction({ timestampMs }));
    expect(slots()[0].takenAtIso).toBe('19:00');
  });

  it('is found on a day that was not planned yet, by course and time', async () => {
    const { handleNativeIntakeAction, slots, saved } = await setUp();
    const { medicationId } = aSlot();
    await handleNativeIntakeAction(
      anAction({ slotId: 'alarm_7', medicationId, dateIso: NEXT_WEEK, scheduledTime: '08:00' }),
    );
    expect(slots().filter(({ status }) => status === 'TAKEN')).toMatchObject([{ dateIso: NEXT_WEEK }]);
    expect((await saved()).snapshot?.intakeSlots).toHaveLength(2);
  });

  it('is found when its course went on after a pause while the app was in the background', async () => {
    const paused = aCourse({ status: 'PAUSED', autoResumeDateIso: FIRST_DAY });
    const { handleNativeIntakeAction, slots } = await setUp([paused], []);
    const { id: slotId, medicationId, dateIso } = aSlot();
    await handleNativeIntakeAction(anAction({ slotId, medicationId, dateIso, scheduledTime: '08:00' }));
    expect(slots()).toMatchObject([{ status: 'TAKEN', dateIso: FIRST_DAY }]);
  });

  it('comes again when it could not be saved', async () => {
    const { handleNativeIntakeAction, store, acknowledged } = await setUp();
    const { markSlotTaken } = store.getState();
    store.setState({ markSlotTaken: async () => Promise.reject(new Error('The disk is full')) });
    await handleNativeIntakeAction(anAction());
    expect(acknowledged).toEqual([]);
    store.setState({ markSlotTaken });
    await handleNativeIntakeAction(anAction());
    expect(acknowledged).toEqual(['a1']);
  });
});

it.each([
  ['an intake', aSlot().id, { intakeSlots: [{ status: 'TAKEN' }] }],
  ['a care event', 'care_visit', { careEvents: [{ status: 'DONE' }] }],
])('leaves the Take of %s with the alarm for as long as the disk is full', async (_case, slotId, marked) => {
  const acknowledged: string[] = [];
  const { id: memberId } = aMember();
  const visit: CareEvent = {
    id: 'visit',
    type: 'DOCTOR_VISIT',
    title: 'Cardiologist',
    memberId,
    responsibleId: memberId,
    dateIso: FIRST_DAY,
    timeIso: '14:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 1,
  };
  const { store, services, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot()], careEvents: [visit] }),
    { notifications: { ackPendingIntakeAction: async (id) => void acknowledged.push(id) } },
  );
  const { handleNativeIntakeAction } = createPendingActions({
    getState: store.getState,
    notifications: services.notifications,
    preferences: services.secureStorage,
  });
  const deliver = () => handleNativeIntakeAction(anAction({ slotId }));
  const saveChanges = vi.spyOn(services.storage, 'saveChanges').mockRejectedValue(new Error('disk full'));
  await deliver();
  await deliver();
  expect(acknowledged).toEqual([]);

  saveChanges.mockRestore();
  await deliver();
  expect(acknowledged).toEqual(['a1']);
  expect(await saved()).toMatchObject({ snapshot: marked, outbox: [{}] });
});

describe('while a planned change of dose takes effect', () => {
  const CHANGE_DAY = addDays(FIRST_DAY, 12);
  const { schedule, id: medicationId } = aCourse();
  const changing = aCourse({
    cabinetMedicineId: null,
    pendingUpdate: { effectiveDateIso: CHANGE_DAY, doseAmount: 2, unitsPerIntake: 2, schedule },
  });
  const takeOn = (dateIso: string) =>
    anAction({
      actionId: dateIso,
      slotId: aSlot({ dateIso }).id,
      medicationId,
      dateIso,
      scheduledTime: '08:00',
    });
  const dosesOf = (slots: IntakeSlot[]) =>
    slots
      .filter(({ status }) => status === 'TAKEN')
      .sort((a, b) => a.dateIso.localeCompare(b.dateIso))
      .map(({ actualDoseAmount }) => actualDoseAmount);

  it.each(['before', 'beside', 'after'])(
    'every Take of two weeks counts with the dose of its day, applied %s the planning',
    async (order) => {
      const { drain, services, store, slots, acknowledged } = await setUp([changing], []);
      const plan = () => store.getState().ensureRollingSlotsAndAlarms();
      await plan();
      const takes = Array.from({ length: 14 }, (_, day) => takeOn(addDays(FIRST_DAY, day)));
      vi.spyOn(services.notifications, 'drainPendingIntakeActions').mockResolvedValue(takes);
      vi.setSystemTime(new Date(`${addDays(FIRST_DAY, 14)}T07:00`));

      if (order === 'after') await plan();
      await Promise.all([drain(), order === 'beside' && plan()]);
      await plan();
      expect(dosesOf(slots())).toEqual([...Array(12).fill(1), 2, 2]);
      expect(store.getState().snapshot.medications).toMatchObject([{ doseAmount: 2, remainingUnits: 14 }]);
      expect(acknowledged).toHaveLength(14);
    },
  );

  it("last night's intake, answered after midnight in the open app, has last night's dose", async () => {
    const lastNight = addDays(CHANGE_DAY, -1);
    const { handleNativeIntakeAction, store, slots } = await setUp(
      [changing],
      [aSlot({ dateIso: lastNight })],
    );
    vi.setSystemTime(new Date(`${CHANGE_DAY}T00:05`));
    await store.getState().ensureRollingSlotsAndAlarms();
    await handleNativeIntakeAction(takeOn(lastNight));
    expect(dosesOf(slots())).toEqual([1]);
  });
});

it.each([
  ['has another time now', {}, []],
  ['was paused', { status: 'PAUSED' as const }, ['09:00']],
  ['goes by a later plan', { planSinceIso: NEXT_WEEK }, ['09:00']],
])('counts a Take on the alarm of a course that %s', async (_case, overrides, others) => {
  const schedule = { kind: 'DAILY' as const, daysOfWeek: [1], times: ['09:00'] };
  const { handleNativeIntakeAction, slots } = await setUp(
    [aCourse({ schedule, ...overrides })],
    [aSlot({ scheduledTimeIso: '09:00' })],
  );
  const { medicationId, dateIso } = aSlot();
  await handleNativeIntakeAction(anAction({ medicationId, dateIso, scheduledTime: '08:00' }));
  expect(slots()).toMatchObject([
    ...others.map((scheduledTimeIso) => ({ scheduledTimeIso })),
    { scheduledTimeIso: '08:00', status: 'TAKEN' },
  ]);
});

it('moves a snoozed intake', async () => {
  const { handleNativeIntakeAction, slots } = await setUp();
  await handleNativeIntakeAction(anAction({ action: 'SNOOZE', newTimeHHmm: '21:30', newDateIso: FIRST_DAY }));
  expect(slots()).toMatchObject([{ status: 'SNOOZED', oneTimeOverrideTimeIso: '21:30' }]);
});

it('follows several snoozes of one alarm to the last', async () => {
  const { drain, services, slots } = await setUp();
  const snooze = { action: 'SNOOZE', newDateIso: FIRST_DAY } as const;
  vi.spyOn(services.notifications, 'drainPendingIntakeActions').mockResolvedValue([
    anAction({ ...snooze, newTimeHHmm: '08:46' }),
    anAction({ ...snooze, actionId: 'a2', newTimeHHmm: '09:01', timestampMs: PRESSED_AT + 900_000 }),
  ]);
  await drain();
  expect(slots()).toMatchObject([{ oneTimeOverrideTimeIso: '09:01' }]);
});

describe('a press that is older than an answer changes nothing', () => {
  const ANSWERED_AT = PRESSED_AT + 600_000;
  const late = { updatedAtEpochMs: ANSWERED_AT };

  it.each<[PendingIntakeAction['action'], string, Partial<IntakeSlot>, boolean]>([
    ['SNOOZE', 'a skip', { ...late, status: 'MISSED' }, false],
    ['SNOOZE', 'another time', { ...late, status: 'SNOOZED', oneTimeOverrideTimeIso: '08:40' }, false],
    ['SNOOZE', 'a mark that was taken back', { ...late, status: 'DUE', preTakenStatus: 'DUE' }, false],
    ['TAKE', 'a mark that was taken back', { ...late, status: 'DUE', preTakenStatus: 'DUE' }, false],
    // Whoever skipped it did not know that it had been taken.
    ['TAKE', 'a skip', { ...late, status: 'MISSED' }, true],
    ['TAKE', 'an earlier undo', { updatedAtEpochMs: 1, status: 'DUE', preTakenStatus: 'DUE' }, true],
  ])('%s after %s', async (action, _answer, answered, isTaken) => {
    const slot = aSlot(answered);
    const { handleNativeIntakeAction, slots, acknowledged } = await setUp([aCourse()], [slot]);
    await handleNativeIntakeAction(anAction({ action, newTimeHHmm: '08:46', newDateIso: FIRST_DAY }));
    expect(slots()).toEqual([isTaken ? expect.objectContaining({ status: 'TAKEN' }) : slot]);
    expect(acknowledged).toEqual(['a1']);
  });

  it.each(['TAKE', 'SNOOZE'] as const)('also where his phone has not heard of that (%s)', async (action) => {
    const { anna, ben, childId, benId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId });
    const eventId = await anna.state().addCareEvent({
      type: 'DOCTOR_VISIT',
      title: 'Doctor',
      memberId: childId,
      responsibleId: benId,
      dateIso: FIRST_DAY,
      timeIso: '22:00',
      repeatDays: null,
      status: 'SCHEDULED',
    });
    await settle(anna, ben);
    const pressedAt = Date.now();
    vi.setSystemTime(pressedAt + 600_000);
    const [{ id: slotId }] = slotsOn(anna, courseId);
    await anna.state().skipSlot(slotId, 'FORGOT');
    const visit = { ...anna.state().snapshot.careEvents[0], dateIso: NEXT_WEEK };
    await anna.state().updateCareEvent(visit);
    await settle(anna);

    vi.setSystemTime(pressedAt + 1_200_000);
    ben.network.state = 'is away';
    const { handleNativeIntakeAction } = createPendingActions({
      getState: ben.state,
      notifications: createSilentNotifications(),
      preferences: createMemorySecureStorage(),
    });
    const press = { action, timestampMs: pressedAt, newDateIso: FIRST_DAY, newTimeHHmm: '22:15' };
    await handleNativeIntakeAction({ ...press, actionId: 'a1', slotId });
    await handleNativeIntakeAction({ ...press, actionId: 'a2', slotId: `care_${eventId}` });
    await settle(ben, anna);
    for (const device of [anna, ben]) {
      const [slot] = slotsOn(device, courseId);
      expect(slot.status).toBe(action === 'TAKE' ? 'TAKEN' : 'MISSED');
      expect(device.state().snapshot.careEvents).toMatchObject([{ status: 'SCHEDULED', dateIso: NEXT_WEEK }]);
    }
  });
});

it.each([
  ['a test alarm', { slotId: 'test_preview_slot' }],
  ['an unknown intake', { slotId: 'gone' }],
  ['an unknown care event', { slotId: 'care_gone' }],
  [
    'a snooze to before the intake',
    { action: 'SNOOZE' as const, newTimeHHmm: '07:15', newDateIso: FIRST_DAY },
  ],
  ['a snooze without a time', { action: 'SNOOZE' as const }],
])('acknowledges %s and changes nothing', async (_case, overrides) => {
  const { handleNativeIntakeAction, store, acknowledged } = await setUp();
  const before = store.getState().snapshot;
  await handleNativeIntakeAction(anAction(overrides));
  expect(store.getState().snapshot).toBe(before);
  expect(acknowledged).toEqual(['a1']);
});
