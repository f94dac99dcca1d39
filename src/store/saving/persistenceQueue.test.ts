import { afterEach, expect, it, vi } from 'vitest';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

afterEach(() => {
  vi.restoreAllMocks();
});

const times = Array.from({ length: 10 }, (_, hour) => `${String(hour + 8).padStart(2, '0')}:00`);
const slotIds = times.map((time) => aSlot({ scheduledTimeIso: time }).id);

const aBusyDay = () =>
  aSnapshot({
    medications: [aCourse()],
    cabinetMedicines: [aMedicine()],
    intakeSlots: times.map((scheduledTimeIso) => aSlot({ scheduledTimeIso })),
  });

const takenIn = (snapshot: { intakeSlots: { id: string; status: string }[] } | null) =>
  snapshot?.intakeSlots.filter(({ status }) => status === 'TAKEN').map(({ id }) => id) ?? [];

it('writes a burst of changes with two or three saves, each change with its outbox row', async () => {
  const { store, services, saved } = await createTestStore(aBusyDay());
  const saveChanges = vi.spyOn(services.storage, 'saveChanges');
  const { markSlotTaken } = store.getState();

  const marks: Promise<void>[] = [];
  for (const slotId of slotIds) {
    marks.push(markSlotTaken(slotId));
    await Promise.resolve();
  }
  await Promise.all(marks);

  expect(saveChanges.mock.calls.length).toBeLessThanOrEqual(3);
  const { snapshot, outbox } = await saved();
  expect(takenIn(snapshot)).toEqual(slotIds);
  expect(outbox.map(({ entityId }) => entityId)).toEqual(slotIds);
  expect(snapshot?.cabinetMedicines[0].remainingUnits).toBe(20);
});

it('loses nothing that was done when the app is killed in the middle of a burst', async () => {
  const { store, saved, restart } = await createTestStore(aBusyDay());
  const done: string[] = [];
  const marks = slotIds.map(async (slotId, index) => {
    for (let wait = 0; wait < index; wait++) await new Promise((resolve) => setTimeout(resolve, 1));
    await store.getState().markSlotTaken(slotId);
    done.push(slotId);
  });

  await marks[2];
  const doneBeforeKill = [...done];
  const { snapshot, outbox } = await saved();

  expect(takenIn(snapshot)).toEqual(expect.arrayContaining(doneBeforeKill));
  // Neither a change without its row nor a row without its change.
  expect(outbox.map(({ entityId }) => entityId).sort()).toEqual(takenIn(snapshot).sort());
  await Promise.all(marks);

  const restarted = await restart();
  const marked = restarted.getState().outbox.filter(({ operation }) => operation === 'MARK_TAKEN');
  expect(marked).toMatchObject(store.getState().outbox);
  expect(takenIn(restarted.getState().snapshot)).toEqual(slotIds);
});

it('rejects when a save fails, and writes the change with the next one', async () => {
  const { store, services, saved } = await createTestStore(aBusyDay());
  vi.spyOn(services.storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));
  const { markSlotTaken } = store.getState();

  await expect(markSlotTaken(slotIds[0])).rejects.toThrow('disk full');
  expect(store.getState().toastMessage).toBeNull();
  expect(takenIn(store.getState().snapshot)).toEqual([slotIds[0]]);
  expect((await saved()).outbox).toEqual([]);

  await markSlotTaken(slotIds[1]);
  const { snapshot, outbox } = await saved();
  expect(takenIn(snapshot)).toEqual([slotIds[0], slotIds[1]]);
  expect(outbox.map(({ entityId }) => entityId)).toEqual([slotIds[0], slotIds[1]]);
});

it('drops what waits for the disk when the user signs out, and says nothing more of it', async () => {
  const { store, saved } = await createTestStore(aBusyDay());

  const mark = store.getState().markSlotTaken(slotIds[0]);
  const leaving = store.getState().logout();
  await Promise.all([mark, leaving]);

  expect(store.getState()).toMatchObject({
    authMode: 'unauthenticated',
    toastMessage: null,
    lastTakenAnimation: null,
    snapshot: { medications: [] },
  });
  expect(await saved()).toEqual({ snapshot: null, outbox: [] });
});

it('writes only rows that are still waiting for the server, and none twice', async () => {
  const { store, services, saved } = await createTestStore(aBusyDay());
  const saveChanges = vi.spyOn(services.storage, 'saveChanges');
  const { markSlotTaken } = store.getState();
  await markSlotTaken(slotIds[0]);

  const mark = markSlotTaken(slotIds[1]);
  store.setState(({ outbox }) => ({ outbox: outbox.slice(0, 1) }));
  await mark;

  expect(saveChanges.mock.calls.map(([, rows]) => rows.length)).toEqual([1, 0]);
  expect((await saved()).outbox).toHaveLength(1);
});
