import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import {
  aCabinetBatch,
  aCourse,
  aMedicine,
  aMember,
  aSlot,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

const SLOT = 'slot_course_paracetamol_2025-03-03_0800';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T08:05`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const annasMorning = () =>
  aSnapshot({
    medications: [aCourse({ unitsPerIntake: 2, doseAmount: 2 })],
    cabinetMedicines: [aMedicine({ remainingUnits: 10 })],
    intakeSlots: [aSlot({ status: 'DUE' })],
  });

it('marks an intake, draws its units from the cabinet, and takes all of it back', async () => {
  const { store, saved } = await createTestStore(annasMorning());
  const { markSlotTaken, undoSlotTaken } = store.getState();

  await markSlotTaken(SLOT, { actualDoseAmount: 1 });

  const { snapshot, ...state } = store.getState();
  expect(state).toMatchObject({
    toastMessage: 'Taken: Paracetamol (08:05)',
    lastUndoSlotId: SLOT,
    lastTakenAnimation: { slotId: SLOT, nonce: 1 },
  });
  expect(snapshot.cabinetMedicines[0].remainingUnits).toBe(9);
  expect(snapshot.medications[0].remainingUnits).toBe(9);

  await undoSlotTaken(SLOT);

  const after = await saved();
  expect(after.snapshot?.cabinetMedicines[0].remainingUnits).toBe(10);
  expect(after.snapshot?.medications[0].remainingUnits).toBe(10);
  expect(after.snapshot?.intakeSlots[0]).toMatchObject({
    status: 'DUE',
    takenAtIso: null,
    actualDoseAmount: null,
  });
  expect(after.outbox.map(({ operation, payloadJson }) => [operation, payloadJson])).toEqual([
    [
      'MARK_TAKEN',
      '{"takenAt":"08:05","units":1,"cabinetMedicineId":"cab_paracetamol","stockDelta":-1,"batchId":null}',
    ],
    ['UNDO_TAKEN', '{"units":1,"cabinetMedicineId":"cab_paracetamol","stockDelta":1,"batchId":null}'],
  ]);
});

it('says nothing of when a pill was taken that is marked two days later, unless somebody does', async () => {
  const morning = aSlot({ status: 'DUE' });
  const noon = aSlot({ status: 'DUE', scheduledTimeIso: '12:00' });
  const evening = aSlot({ status: 'DUE', scheduledTimeIso: '22:00' });
  const { store } = await createTestStore({ ...annasMorning(), intakeSlots: [morning, noon, evening] });
  const { markSlotTaken, markBatchTaken, markTakenAtAlarm } = store.getState();
  const pressedAt = new Date('2025-03-05T19:20').getTime();
  vi.setSystemTime(new Date('2025-03-05T19:30'));

  await markSlotTaken(morning.id);
  expect(store.getState().toastMessage).toBe('Taken: Paracetamol (Mar 3)');
  await store.getState().undoSlotTaken(morning.id);
  await markSlotTaken(morning.id, { takenAtIso: '08:20' });
  await markBatchTaken([noon.id]);
  await markTakenAtAlarm({ actionId: 'a', slotId: evening.id, action: 'TAKE', timestampMs: pressedAt });
  expect(store.getState().snapshot.intakeSlots).toMatchObject([
    { status: 'TAKEN', takenAtIso: '08:20' },
    { status: 'TAKEN', takenAtIso: null },
    { status: 'TAKEN', takenAtIso: null },
  ]);
});

it('keeps the dose in force with the intake, whatever becomes of the course', async () => {
  const { store } = await createTestStore(annasMorning());
  await store.getState().markSlotTaken(SLOT);
  const [course] = store.getState().snapshot.medications;

  await store.getState().updateCourse({ ...course, doseAmount: 4, unitsPerIntake: 4 });
  expect(store.getState().snapshot.intakeSlots[0].actualDoseAmount).toBe(2);
  await store.getState().undoSlotTaken(SLOT);

  expect(store.getState().snapshot.cabinetMedicines[0].remainingUnits).toBe(10);
});

it('counts the own stock of a course that has no medicine', async () => {
  const course = aCourse({ cabinetMedicineId: null, remainingUnits: 0.5 });
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [course], intakeSlots: [aSlot()] }),
  );

  await store.getState().markSlotTaken(SLOT);
  expect(store.getState().snapshot.medications[0].remainingUnits).toBe(0);
  await store.getState().undoSlotTaken(SLOT);

  expect(store.getState().snapshot.medications[0].remainingUnits).toBe(1);
  expect(JSON.parse((await saved()).outbox[0].payloadJson)).toMatchObject({ units: 1, stockDelta: 0 });
});

it('says when a pack is finished, and lists a medicine that runs low', async () => {
  const pack = (id: string, packIndex: number, remainingUnits: number) =>
    aCabinetBatch({
      id,
      packIndex,
      remainingUnits,
      packSize: 28,
      packStatus: remainingUnits < 28 ? 'ACTIVE' : 'SEALED',
      openedDateIso: remainingUnits < 28 ? FIRST_DAY : null,
    });
  const medicine = aMedicine({
    packAccountingMode: 'WHOLE_PACKS',
    packSize: 28,
    batches: [pack('first', 1, 1), pack('second', 2, 28)],
  });
  const { store } = await createTestStore(
    aSnapshot({
      medications: [aCourse()],
      cabinetMedicines: [medicine],
      intakeSlots: [aSlot(), aSlot({ scheduledTimeIso: '20:00' })],
      familySettings: { autoAddLowStockToShopping: true },
    }),
  );

  await store.getState().markSlotTaken(SLOT);
  expect(store.getState().toastMessage).toBe('Pack "Paracetamol" finished · 1 pack left in reserve');
  expect(store.getState().snapshot.shoppingItems).toEqual([]);

  const lastUnits = { ...store.getState().snapshot.cabinetMedicines[0], batches: [pack('second', 2, 1)] };
  store.setState(({ snapshot }) => ({ snapshot: { ...snapshot, cabinetMedicines: [lastUnits] } }));
  await store.getState().markSlotTaken('slot_course_paracetamol_2025-03-03_2000');
  expect(store.getState().toastMessage).toBe('Last pack of "Paracetamol" finished · added to shopping list');
  expect(store.getState().snapshot.shoppingItems).toMatchObject([
    { name: 'Paracetamol', reason: 'RUNNING_LOW', cabinetMedicineId: 'cab_paracetamol' },
  ]);
});

it('returns a skipped intake to what it was before the first skip', async () => {
  const { store } = await createTestStore(
    aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot({ status: 'SNOOZED' })] }),
  );
  const { skipSlot, undoSlotTaken } = store.getState();

  await skipSlot(SLOT, 'FORGOT', 'asleep');
  await skipSlot(SLOT, 'OTHER');
  expect(store.getState()).toMatchObject({
    toastMessage: 'Dose marked as skipped',
    lastUndoSlotId: SLOT,
    snapshot: { intakeSlots: [{ status: 'MISSED', skipReason: 'OTHER', note: 'asleep' }] },
  });
  await undoSlotTaken(SLOT);

  expect(store.getState()).toMatchObject({
    toastMessage: 'Skip mark undone',
    lastUndoSlotId: null,
    snapshot: { intakeSlots: [{ status: 'SNOOZED', skipReason: null, note: 'asleep' }] },
  });
});

it.each([
  ['20:00', undefined, null, '{"newTimeHHmm":"20:00"}', 'Rescheduled to 20:00'],
  ['20:00', FIRST_DAY, null, '{"newTimeHHmm":"20:00","newDateIso":"2025-03-03"}', 'Rescheduled to 20:00'],
  [
    '07:30',
    '2025-03-04',
    '2025-03-04',
    '{"newTimeHHmm":"07:30","newDateIso":"2025-03-04"}',
    'Rescheduled to Mar 4, 07:30',
  ],
  ['20:00', '2025-3-5', null, '{"newTimeHHmm":"20:00"}', 'Rescheduled to 20:00'],
])('moves an intake to %s on %s', async (time, date, override, payload, toast) => {
  const { store, saved } = await createTestStore(
    aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot()] }),
  );

  await store.getState().rescheduleSlot(SLOT, time, date);

  const { snapshot, outbox } = await saved();
  expect(snapshot?.intakeSlots).toMatchObject([
    {
      status: 'SNOOZED',
      dateIso: FIRST_DAY,
      oneTimeOverrideDateIso: override,
      oneTimeOverrideTimeIso: time,
    },
  ]);
  expect(outbox[0].payloadJson).toBe(payload);
  expect(store.getState().toastMessage).toBe(toast);
});

it('leaves a taken intake alone when a late snooze or skip arrives', async () => {
  const taken = aSnapshot({ medications: [aCourse()], intakeSlots: [aSlot({ status: 'TAKEN' })] });
  const { store, saved } = await createTestStore(taken);

  await store.getState().rescheduleSlot(SLOT, '09:00');
  await store.getState().skipSlot(SLOT, 'FORGOT');
  await store.getState().markSlotTaken(SLOT);

  expect(store.getState()).toMatchObject({ snapshot: taken, outbox: [], toastMessage: null });
  expect((await saved()).snapshot).toBeNull();
});

it('refuses to act for an adult with a device of his own', async () => {
  const ben = aMember({ id: 'member_ben', name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
  const family = aSnapshot({
    members: [aMember(), ben],
    medications: [aCourse({ memberId: ben.id })],
    intakeSlots: [aSlot({ memberId: ben.id })],
  });
  const { store } = await createTestStore(family);
  const actions = store.getState();

  const refusals = [
    [() => actions.markSlotTaken(SLOT), "You don't have permission to mark doses for this member"],
    [() => actions.skipSlot(SLOT, 'OTHER'), "You don't have permission to skip doses for this member"],
    [
      () => actions.rescheduleSlot(SLOT, '09:00'),
      "You don't have permission to reschedule this member's dose",
    ],
    [() => actions.markBatchTaken([SLOT]), "You don't have permission to mark selected doses"],
    [
      () => actions.logPrnIntake('course_paracetamol'),
      "You don't have permission to mark doses for this member",
    ],
  ] as const;
  for (const [act, toast] of refusals) {
    actions.showToast(null);
    await act();
    expect(store.getState().toastMessage).toBe(toast);
  }
  expect(store.getState().snapshot).toBe(family);
});

it('marks several intakes with one save and one summary', async () => {
  const times = ['08:00', '12:00', '16:00'];
  const { store, saved, services } = await createTestStore(
    aSnapshot({
      medications: [aCourse()],
      cabinetMedicines: [aMedicine()],
      intakeSlots: times.map((scheduledTimeIso) => aSlot({ scheduledTimeIso })),
    }),
  );
  const saveChanges = vi.spyOn(services.storage, 'saveChanges');
  const { snapshot, markBatchTaken } = store.getState();

  await markBatchTaken([...snapshot.intakeSlots.map(({ id }) => id), 'unknown']);

  expect(store.getState()).toMatchObject({ toastMessage: 'Doses marked taken: 3', lastUndoSlotId: null });
  expect(saveChanges).toHaveBeenCalledTimes(1);
  const { snapshot: kept, outbox } = await saved();
  expect(kept?.intakeSlots.map(({ status }) => status)).toEqual(['TAKEN', 'TAKEN', 'TAKEN']);
  expect(kept?.cabinetMedicines[0].remainingUnits).toBe(27);
  expect(outbox).toHaveLength(3);
});
