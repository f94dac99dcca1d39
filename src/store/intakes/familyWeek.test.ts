import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { DailySchedule } from '@/domain/records/course';
import { aCourse, aMedicine, aMember, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import type { NewCourse, StoreState } from '../storeState';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime(new Date(`${FIRST_DAY}T07:00`));
});
afterEach(() => {
  vi.useRealTimers();
});

const daily = (...times: string[]): DailySchedule => ({
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times,
});

function newCourse(overrides: Partial<NewCourse>): NewCourse {
  const { id: _, ...course } = aCourse({ cabinetMedicineId: null, ...overrides });
  return course;
}

/** A device that is switched off and on again after everything that is done on it. */
async function aDevice() {
  const device = await createTestStore(aSnapshot(), {
    state: { initialized: false, authMode: 'unauthenticated' },
  });
  let store = device.store;
  let seen = 0;

  /** Gives what has been queued for the other devices since the last time, as "operation payload". */
  const queued = () => {
    const { outbox } = store.getState();
    const news = outbox.slice(seen).map(({ operation, payloadJson }) => `${operation} ${payloadJson}`);
    seen = outbox.length;
    return news;
  };
  return {
    state: () => store.getState(),
    queued,
    async act<Result>(action: (state: StoreState) => Promise<Result>): Promise<Result> {
      const result = await action(store.getState());
      const { snapshot, outbox } = store.getState();
      store = await device.restart();
      expect(store.getState().snapshot).toEqual(snapshot);
      expect(store.getState().outbox).toMatchObject(outbox);
      return result;
    },
    /** The app is opened at a later time. */
    async at(moment: string) {
      vi.setSystemTime(new Date(moment));
      store = await device.restart();
    },
  };
}

it('carries a family through its week', async () => {
  const { act, at, queued, state } = await aDevice();
  const course = (id: string) => state().snapshot.medications.find((other) => other.id === id);
  const medicine = (id: string) => state().snapshot.cabinetMedicines.find((other) => other.id === id);
  const slotAt = (courseId: string, day: string, time: string) => {
    const slot = state().snapshot.intakeSlots.find(
      (other) =>
        other.medicationId === courseId &&
        other.dateIso === `2025-03-${day}` &&
        other.scheduledTimeIso === time,
    );
    if (!slot) throw new Error(`No intake on March ${day} at ${time}`);
    return slot;
  };
  const timesOf = (courseId: string, day: string) =>
    state()
      .snapshot.intakeSlots.filter(
        (slot) => slot.medicationId === courseId && slot.dateIso === `2025-03-${day}`,
      )
      .map((slot) => slot.scheduledTimeIso);

  // Monday: the family, its cabinet, its courses.
  await act((store) => store.continueLocally('Anna', 'Home'));
  const [anna] = state().snapshot.members;
  const { id: _, ...child } = aMember({
    name: 'Mila',
    role: 'CHILD_NO_DEVICE',
    hasOwnDevice: false,
    isCurrentUser: false,
  });
  const mila = await act((store) => store.addMember(child));
  const rex = await act((store) => store.addMember({ ...child, name: 'Rex', role: 'PET_NO_DEVICE' }));
  await act((store) => store.updateFamilySettings({ autoAddLowStockToShopping: true }));

  const { id: __, ...box } = aMedicine();
  const amoxicillin = await act((store) =>
    store.upsertCabinetMedicine({ ...box, name: 'Amoxicillin', remainingUnits: 12, packSize: 20 }),
  );
  const pills = await act((store) =>
    store.upsertCabinetMedicine({ ...box, name: 'Pills', remainingUnits: 2, packSize: 28 }),
  );
  await act((store) => store.replenishWholePacks(pills, 1));
  expect(queued()).toEqual([
    'CREATE {}',
    'CREATE {}',
    'UPDATE {"autoAddLowStockToShopping":true}',
    'CREATE {}',
    expect.stringMatching('^UNLOCK_ACHIEVEMENT'),
    'CREATE {}',
    'REPLENISH_WHOLE_PACKS {"packCount":1}',
  ]);

  const antibiotic = await act((store) =>
    store.addCourse(newCourse({ memberId: mila, name: 'Amoxicillin', schedule: daily('08:00', '20:00') })),
  );
  const pill = await act((store) =>
    store.addCourse(newCourse({ memberId: anna.id, name: 'Pills', schedule: daily('09:00') })),
  );
  const painkiller = await act((store) =>
    store.addCourse(
      newCourse({
        memberId: anna.id,
        name: 'Ibuprofen',
        remainingUnits: 6,
        schedule: { kind: 'PRN', maxPerDay: 2, minIntervalHours: 4 },
      }),
    ),
  );
  expect(course(antibiotic)).toMatchObject({ cabinetMedicineId: amoxicillin, remainingUnits: 12 });
  expect(course(pill)).toMatchObject({ cabinetMedicineId: pills, remainingUnits: 30 });

  await at('2025-03-03T08:02');
  const firstDose = slotAt(antibiotic, '03', '08:00').id;
  await act((store) => store.markSlotTaken(firstDose));
  await act((store) => store.undoSlotTaken(firstDose));
  expect(medicine(amoxicillin)?.remainingUnits).toBe(12);
  await act((store) => store.markSlotTaken(firstDose, { takenAtIso: '08:00' }));
  await act((store) => store.rescheduleSlot(slotAt(pill, '03', '09:00').id, '10:30'));
  await act((store) => store.skipSlot(slotAt(antibiotic, '03', '20:00').id, 'FORGOT'));
  expect(await act((store) => store.logPrnIntake(painkiller))).toBe(true);
  expect(await act((store) => store.logPrnIntake(painkiller))).toBe(false);
  const taken = (units: number, medicineId: string | null) =>
    `"units":${units},"cabinetMedicineId":${JSON.stringify(medicineId)},"stockDelta":`;
  expect(queued()).toEqual([
    'CREATE {"name":"Amoxicillin"}',
    'CREATE {"name":"Pills"}',
    'CREATE {"name":"Ibuprofen"}',
    `MARK_TAKEN {"takenAt":"08:02",${taken(1, amoxicillin)}-1,"batchId":null}`,
    `UNDO_TAKEN {${taken(1, amoxicillin)}1,"batchId":null}`,
    `MARK_TAKEN {"takenAt":"08:00",${taken(1, amoxicillin)}-1,"batchId":null}`,
    'RESCHEDULE {"newTimeHHmm":"10:30"}',
    'SKIP {"reason":"FORGOT"}',
    `MARK_TAKEN {"prn":true,${taken(1, null)}0,"batchId":null}`,
  ]);

  // Tuesday: from Thursday on Mila takes her antibiotic three times a day, and Anna's pills pause until Saturday.
  await at('2025-03-04T08:10');
  const edited = course(antibiotic);
  if (!edited) throw new Error('The course is gone');
  await act((store) =>
    store.updateCourse(
      { ...edited, schedule: daily('07:00', '14:00', '21:00') },
      { effectiveDateIso: '2025-03-06' },
    ),
  );
  expect([timesOf(antibiotic, '05'), timesOf(antibiotic, '06')]).toEqual([
    ['08:00', '20:00'],
    ['07:00', '14:00', '21:00'],
  ]);
  await act((store) => store.setCourseStatus(pill, 'PAUSED', { autoResumeDateIso: '2025-03-08' }));
  expect(timesOf(pill, '05')).toEqual([]);
  expect(queued()).toEqual(['UPDATE {}', 'STATUS_PAUSED {}']);

  // Wednesday: the antibiotic runs low, is bought, and goes into the cabinet.
  await at('2025-03-05T08:00');
  await act((store) => store.adjustCabinetStock(amoxicillin, 5));
  await act((store) => store.markSlotTaken(slotAt(antibiotic, '05', '08:00').id));
  const [entry] = state().snapshot.shoppingItems;
  expect(entry).toMatchObject({ name: 'Amoxicillin', reason: 'RUNNING_LOW', packSize: 20 });
  await act((store) => store.toggleShoppingPurchased(entry.id));
  await act((store) => store.transferShoppingToCabinet(entry.id));
  expect([medicine(amoxicillin)?.remainingUnits, course(antibiotic)?.remainingUnits]).toEqual([24, 24]);
  expect(queued()).toEqual([
    'ADJUST_STOCK {"prevTotal":11,"nextTotal":5,"batchId":null}',
    `MARK_TAKEN {"takenAt":"08:00",${taken(1, amoxicillin)}-1,"batchId":null}`,
    'UPDATE {}',
    `TRANSFER {"cabinetMedicineId":"${amoxicillin}"}`,
  ]);

  // Thursday: the new schedule has become the course's own, and Rex gets his tablet.
  await at('2025-03-06T07:00');
  expect(course(antibiotic)).toMatchObject({
    pendingUpdate: null,
    schedule: daily('07:00', '14:00', '21:00'),
    dailyConsumption: 3,
  });
  const event = await act((store) =>
    store.addCareEvent({
      type: 'DEWORMING',
      title: 'Tablet',
      memberId: rex,
      responsibleId: anna.id,
      dateIso: '2025-03-06',
      timeIso: '10:00',
      repeatDays: 90,
      status: 'SCHEDULED',
    }),
  );
  expect(await act((store) => store.toggleCareEventDone(event))).toBe(true);
  expect(state().snapshot.careEvents.map(({ dateIso, status }) => [dateIso, status])).toEqual([
    ['2025-03-06', 'DONE'],
    ['2025-06-04', 'SCHEDULED'],
  ]);
  expect(queued()).toEqual(['UPDATE {"resumedCount":0,"promotedCount":1}', 'CREATE {}', 'TOGGLE_DONE {}']);

  // Saturday: the pills go on. The open pack ends early, and the next one is opened.
  await at('2025-03-08T08:55');
  expect(course(pill)).toMatchObject({ status: 'ACTIVE', autoResumeDateIso: null });
  expect(timesOf(pill, '08')).toEqual(['09:00']);
  await act((store) =>
    store.markBatchTaken([slotAt(pill, '08', '09:00').id, slotAt(antibiotic, '08', '07:00').id]),
  );
  const next = await act((store) => store.startNextPack(pills));
  expect(next.discardedUnits).toBe(1);
  expect([medicine(pills)?.remainingUnits, course(pill)?.remainingUnits]).toEqual([28, 28]);
  expect(queued().map((mutation) => mutation.split(' ')[0])).toEqual([
    'UPDATE',
    'MARK_TAKEN',
    'MARK_TAKEN',
    'START_NEXT_PACK',
  ]);

  // Sunday: everything is deleted by accident, and comes back from the backup.
  await at('2025-03-09T10:00');
  const family = state().snapshot;
  const backup = state().exportLocalJson();
  await act((store) => store.deleteCourse(antibiotic));
  await act((store) => store.deleteCabinetMedicine(amoxicillin));
  expect(await act((store) => store.importLocalJson(backup))).toBe(true);
  expect(state().snapshot).toMatchObject({ ...family, familySettings: { autoAddLowStockToShopping: true } });
  expect(queued()).toEqual(['DELETE {}', 'DELETE {}', 'UPSERT {}']);
});
