import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { aCourse, aMedicine, aSlot, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

const NEXT_DAY = '2025-03-04';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${NEXT_DAY}T01:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const family = () =>
  aSnapshot({
    medications: [
      aCourse({
        schedule: { kind: 'PRN', maxPerDay: 2, minIntervalHours: 4 },
        dailyConsumption: null,
        unitsPerIntake: 2,
      }),
    ],
    cabinetMedicines: [aMedicine()],
    intakeSlots: [aSlot({ id: 'evening', scheduledTimeIso: null, status: 'TAKEN', takenAtIso: '23:00' })],
  });

it('holds an intake back that comes too soon after last evening, unless it is forced', async () => {
  const { store, saved } = await createTestStore(family());
  const { logPrnIntake } = store.getState();

  expect(await logPrnIntake('course_paracetamol')).toBe(false);
  expect(store.getState().toastMessage).toBe('Too soon for another dose of "Paracetamol" — earliest 03:00');

  expect(await logPrnIntake('course_paracetamol', 'headache', { force: true })).toBe(true);
  expect(store.getState().toastMessage).toBe('PRN logged: Paracetamol');
  const { snapshot, outbox } = await saved();
  expect(snapshot?.cabinetMedicines[0].remainingUnits).toBe(28);
  expect(snapshot?.intakeSlots[1]).toMatchObject({
    dateIso: NEXT_DAY,
    scheduledTimeIso: null,
    status: 'TAKEN',
    takenAtIso: '01:00',
    actualDoseAmount: 1,
    note: 'headache',
  });
  expect(outbox[0].payloadJson).toBe(
    '{"prn":true,"units":2,"cabinetMedicineId":"cab_paracetamol","stockDelta":-2,"batchId":null}',
  );

  // Undone it is no intake that is due, but one that may be taken.
  await store.getState().undoSlotTaken(outbox[0].entityId);
  expect(store.getState().snapshot.intakeSlots[1].status).toBe('PRN');
});

it('files an intake under the day that the user means', async () => {
  // Left open overnight, the app still shows the day that was today when it was chosen.
  const overnight = { selectedDateIso: FIRST_DAY, selectedDateChosenOnIso: FIRST_DAY };
  const { store } = await createTestStore({ ...family(), intakeSlots: [] }, { state: overnight });
  const { logPrnIntake, setSelectedDate } = store.getState();
  await logPrnIntake('course_paracetamol');

  setSelectedDate('2025-03-02');
  await logPrnIntake('course_paracetamol');
  const logged = store.getState().snapshot.intakeSlots.filter(({ status }) => status === 'TAKEN');
  expect(logged.map(({ dateIso }) => dateIso)).toEqual([NEXT_DAY, '2025-03-02']);

  setSelectedDate('2025-03-05');
  expect(await logPrnIntake('course_paracetamol', undefined, { force: true })).toBe(false);
  expect(store.getState().toastMessage).toBe('Cannot log an as-needed (PRN) dose for a future date');
});

it("keeps the gap after midnight also for whoever looks at last evening's intakes", async () => {
  const offer = aSlot({ id: 'offer', scheduledTimeIso: null, status: 'PRN' });
  const { store } = await createTestStore({
    ...family(),
    intakeSlots: [...family().intakeSlots, offer],
  });
  const { setSelectedDate, logPrnIntake, markSlotTaken } = store.getState();
  setSelectedDate(FIRST_DAY);
  for (const take of [() => logPrnIntake('course_paracetamol'), () => markSlotTaken(offer.id)]) {
    await take();
    expect(store.getState().toastMessage).toContain('earliest 03:00');
    store.getState().showToast(null);
  }
});

it.each([
  [null, NEXT_DAY, '01:00', false],
  ['00:30', NEXT_DAY, '00:30', false],
  ['20:30', FIRST_DAY, '20:30', true],
])(
  "last evening's page, after midnight: taken at %s counts as %s %s",
  async (takenAtIso, dateIso, time, isNext) => {
    const offer = aSlot({ id: 'offer', scheduledTimeIso: null, status: 'PRN' });
    const { store } = await createTestStore({ ...family(), intakeSlots: [offer] });
    await store.getState().markSlotTaken(offer.id, { takenAtIso });
    const taken = { dateIso, status: 'TAKEN', takenAtIso: time };
    expect(store.getState().snapshot.intakeSlots).toMatchObject([taken]);
    expect(await store.getState().logPrnIntake('course_paracetamol')).toBe(isNext);
  },
);

it('stops at the limit of the day', async () => {
  const taken = ['a', 'b'].map((id) =>
    aSlot({ id, dateIso: NEXT_DAY, scheduledTimeIso: null, status: 'TAKEN' }),
  );
  const { store } = await createTestStore({ ...family(), intakeSlots: taken });

  expect(await store.getState().logPrnIntake('course_paracetamol')).toBe(false);
  expect(store.getState().toastMessage).toBe('Daily limit reached (2/2) for "Paracetamol"');
});

it.each([
  ['the limit of the day', ['00:10', '00:20'], NEXT_DAY, '01:00', 'Daily limit reached (2/2)'],
  ['the shortest gap', ['00:10'], NEXT_DAY, '01:00', 'Too soon'],
  ['the gap, whatever time is entered', ['00:10'], NEXT_DAY, '12:00', 'Too soon'],
  ['a day that has not come', [], '2025-03-05', '12:00', 'future date'],
])("the day's open row cannot be marked past %s", async (_name, times, dateIso, takenAtIso, refusal) => {
  const asNeeded = { dateIso, scheduledTimeIso: null };
  const taken = times.map((time) => aSlot({ ...asNeeded, id: time, status: 'TAKEN', takenAtIso: time }));
  const open = aSlot({ ...asNeeded, id: 'open', status: 'PRN' });
  const { store } = await createTestStore({ ...family(), intakeSlots: [...taken, open] });
  const before = store.getState().snapshot;

  await store.getState().markSlotTaken('open', { takenAtIso });
  expect(store.getState().toastMessage).toContain(refusal);
  expect(store.getState().snapshot).toBe(before);
});
