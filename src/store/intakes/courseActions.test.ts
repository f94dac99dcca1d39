import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { DailySchedule } from '@/domain/records/course';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import {
  aCourse,
  aMedicine,
  aMember,
  aSlot,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

const COURSE = 'course_paracetamol';
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const daily = (...times: string[]): DailySchedule => ({ kind: 'DAILY', daysOfWeek: EVERY_DAY, times });

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

/** A course whose eight days are planned, the first of them taken. */
async function aRunningCourse() {
  const consumer = { courseId: COURSE, memberId: 'member_anna', dailyConsumption: 1, isPrn: false };
  const test = await createTestStore(
    aSnapshot({
      medications: [aCourse()],
      cabinetMedicines: [aMedicine({ activeConsumers: [{ ...consumer, updatedAtEpochMs: 1 }] })],
      intakeSlots: [aSlot({ status: 'TAKEN' })],
    }),
  );
  await test.store.getState().ensureRollingSlotsAndAlarms();
  const plan = () =>
    test.store
      .getState()
      .snapshot.intakeSlots.map(({ dateIso, scheduledTimeIso }) => `${dateIso.slice(8)} ${scheduledTimeIso}`);
  return { ...test, plan };
}

it('adds a course with eight days of intakes, linked to a medicine of its name', async () => {
  const medicine = aMedicine({ remainingUnits: 12 });
  const { store, saved } = await createTestStore(aSnapshot({ cabinetMedicines: [medicine] }));
  const { id: _, ...input } = aCourse({ cabinetMedicineId: null, schedule: daily('08:00', '20:00') });

  const id = await store.getState().addCourse(input);

  expect(id).toMatch(/^course_[0-9a-f]{8}$/);
  expect(store.getState().toastMessage).toBe('Course "Paracetamol" added');
  const { snapshot, outbox } = await saved();
  expect(snapshot?.medications).toMatchObject([
    { id, cabinetMedicineId: medicine.id, remainingUnits: 12, dailyConsumption: 2 },
  ]);
  expect(snapshot?.cabinetMedicines[0].activeConsumers).toMatchObject([{ courseId: id }]);
  expect(snapshot?.intakeSlots).toHaveLength(16);
  expect(outbox).toMatchObject([
    { entityId: id, operation: 'CREATE', payloadJson: '{"name":"Paracetamol"}' },
  ]);
});

it('edits a course from today on', async () => {
  const { store, plan } = await aRunningCourse();
  const pendingUpdate = { ...aCourse(), effectiveDateIso: '2025-03-05' };

  await store.getState().updateCourse(aCourse({ name: 'Panadol', schedule: daily('09:00'), pendingUpdate }));

  expect(store.getState().snapshot.medications).toMatchObject([{ name: 'Panadol', pendingUpdate: null }]);
  const days = ['04', '05', '06', '07', '08', '09', '10'];
  expect(plan()).toEqual(['03 08:00', ...days.map((day) => `${day} 09:00`)]);
});

it('keeps a later change waiting, and replaces the one that waited before', async () => {
  const { store, plan } = await aRunningCourse();
  const { updateCourse } = store.getState();

  await updateCourse(aCourse({ schedule: daily('12:00') }), { effectiveDateIso: '2025-03-05' });
  await updateCourse(aCourse({ name: 'Panadol', schedule: daily('21:00') }), {
    effectiveDateIso: '2025-03-09',
  });

  expect(store.getState().snapshot.medications[0]).toMatchObject({
    name: 'Paracetamol',
    schedule: daily('08:00'),
    pendingUpdate: { effectiveDateIso: '2025-03-09', schedule: daily('21:00') },
  });
  const morning = ['03', '04', '05', '06', '07', '08'].map((day) => `${day} 08:00`);
  expect(plan()).toEqual([...morning, '09 21:00', '10 21:00']);
});

it('a taper that is to be held goes on past its last day, but ends on it once that plan is replaced', async () => {
  const { store, plan } = await aRunningCourse();
  const { updateCourse, ensureRollingSlotsAndAlarms } = store.getState();
  const taper = aCourse({ endDateIso: '2025-03-08' });
  await updateCourse(taper);
  const hold = () =>
    updateCourse({ ...taper, doseAmount: 2, endDateIso: null }, { effectiveDateIso: '2025-03-08' });
  await hold();
  expect(plan().at(-1)).toBe('10 08:00');
  const [stored] = store.getState().snapshot.medications;
  await updateCourse({ ...stored, doseAmount: 3 }, { effectiveDateIso: '2025-03-07' });
  expect(plan().at(-1)).toBe('08 08:00');
  await hold();
  vi.setSystemTime(new Date('2025-03-09T07:00'));
  await ensureRollingSlotsAndAlarms();
  expect(store.getState().snapshot.medications[0]).toMatchObject({ doseAmount: 2, endDateIso: null });
});

it('keeps the doses of the days before an edit, and before a planned change that takes effect', async () => {
  const { store } = await aRunningCourse();
  const { updateCourse, skipSlot, markSlotTaken, undoSlotTaken, ensureRollingSlotsAndAlarms } =
    store.getState();
  const goTo = (day: string) => {
    vi.setSystemTime(new Date(`2025-03-${day}T07:00`));
    return ensureRollingSlotsAndAlarms();
  };
  const doses = () => {
    const { intakeSlots, medications } = store.getState().snapshot;
    return intakeSlots.slice(0, 7).map((slot) => resolveSlotDoseAmount(medications[0], slot));
  };
  await goTo('06');
  await skipSlot(aSlot({ dateIso: '2025-03-04' }).id, 'FORGOT');

  await updateCourse(aCourse({ doseAmount: 2 }));
  expect(doses()).toEqual([1, 1, 1, 2, 2, 2, 2]);
  await markSlotTaken(aSlot().id);
  await undoSlotTaken(aSlot().id);
  expect(doses()).toEqual([1, 1, 1, 2, 2, 2, 2]);

  await updateCourse(aCourse({ doseAmount: 3 }), { effectiveDateIso: '2025-03-08' });
  await goTo('09');
  expect(doses()).toEqual([1, 1, 1, 2, 2, 3, 3]);
});

it('ends silently when the course was deleted meanwhile', async () => {
  const family = aSnapshot();
  const { store } = await createTestStore(family);
  const { updateCourse, setCourseStatus, deleteCourse } = store.getState();
  await updateCourse(aCourse());
  await setCourseStatus(COURSE, 'PAUSED');
  await deleteCourse(COURSE);
  expect(store.getState()).toMatchObject({ snapshot: family, toastMessage: null, outbox: [] });
});

it('takes the open intakes of a paused course away, and plans them again when it goes on', async () => {
  const { store, plan } = await aRunningCourse();
  const { setCourseStatus, setLiveIntakeBanner, snapshot } = store.getState();
  const planned = plan();
  const { form: medicationForm } = aCourse();
  const texts = { medicationName: '', doseLabel: '', mealLabel: '', memberName: '', scheduledTime: '08:00' };
  setLiveIntakeBanner({ slotId: snapshot.intakeSlots[1].id, medicationForm, ...texts });

  await setCourseStatus(COURSE, 'PAUSED', { autoResumeDateIso: '2025-03-20' });
  expect(plan()).toEqual(['03 08:00']);
  expect(store.getState()).toMatchObject({
    toastMessage: 'Course paused until Mar 20',
    liveIntakeBanner: null,
    snapshot: { cabinetMedicines: [{ activeConsumers: [] }] },
  });

  await setCourseStatus(COURSE, 'ACTIVE');
  expect(plan()).toEqual(planned);
  expect(store.getState()).toMatchObject({
    toastMessage: 'Course active again',
    snapshot: { medications: [{ autoResumeDateIso: null }] },
    outbox: [{ operation: 'STATUS_PAUSED' }, { operation: 'STATUS_ACTIVE' }],
  });
});

it('does not say that a course goes on whose last day will have passed, or has', async () => {
  const course = aCourse({ endDateIso: '2025-03-10' });
  const { store } = await createTestStore(aSnapshot({ medications: [course] }));
  const { setCourseStatus } = store.getState();
  await setCourseStatus(COURSE, 'PAUSED', { autoResumeDateIso: '2025-03-11' });
  expect(store.getState().toastMessage).toBe('Course paused — reminders suspended');
  vi.setSystemTime(new Date('2025-03-11T07:00'));
  await setCourseStatus(COURSE, 'ACTIVE');
  expect(store.getState().toastMessage).toBe('Course completed');
});

it('deletes a course with its intakes, and keeps the history when asked to', async () => {
  const { store, plan, saved } = await aRunningCourse();

  await store.getState().deleteCourse(COURSE, { keepHistory: true });

  expect(plan()).toEqual(['03 08:00']);
  expect(store.getState().toastMessage).toBe('Course "Paracetamol" deleted');
  expect(await saved()).toMatchObject({
    snapshot: { medications: [], cabinetMedicines: [{ activeConsumers: [] }] },
    outbox: [{ operation: 'DELETE' }],
  });
});

it('refuses to manage the courses of an adult with a device of his own', async () => {
  const ben = aMember({ id: 'member_ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
  const course = aCourse({ memberId: ben.id });
  const family = aSnapshot({ members: [aMember(), ben], medications: [course] });
  const { store } = await createTestStore(family);
  const { addCourse, updateCourse, setCourseStatus, deleteCourse, showToast } = store.getState();

  const refusals = [
    [() => addCourse(course), 'add a course for this member'],
    [() => updateCourse({ ...course, memberId: 'member_anna' }), "edit this member's course"],
    [() => setCourseStatus(COURSE, 'PAUSED'), "manage this member's course"],
    [() => deleteCourse(COURSE), "delete this member's course"],
  ] as const;
  for (const [act, what] of refusals) {
    showToast(null);
    await act();
    expect(store.getState().toastMessage).toBe(`You don't have permission to ${what}`);
  }
  expect(store.getState().snapshot).toBe(family);
});

it('keeps drafts on the device, newest first', async () => {
  const { store, restart } = await createTestStore(aSnapshot(), { state: { authMode: 'local-only' } });
  const { saveCourseDraft, deleteCourseDraft } = store.getState();

  const first = await saveCourseDraft('  ', { name: '' });
  vi.setSystemTime(Date.now() + 1000);
  const second = await saveCourseDraft('Ibuprofen', { name: 'Ibuprofen' });
  vi.setSystemTime(Date.now() + 1000);
  await saveCourseDraft(' Panadol ', { name: 'Panadol' }, first);
  expect(store.getState().drafts.map(({ title }) => title)).toEqual(['Panadol', 'Ibuprofen']);

  await deleteCourseDraft(second);
  expect((await restart()).getState().drafts).toMatchObject([
    { draftId: first, payloadJson: '{"name":"Panadol"}' },
  ]);
});

it('looks back at past days as they were, whatever the course has become since', async () => {
  const { store, plan } = await aRunningCourse();
  const state = store.getState;
  const openOn = async (dateIso: string) => {
    vi.setSystemTime(new Date(`${dateIso}T10:00`));
    await state().ensureRollingSlotsAndAlarms();
  };
  const lookBack = () => {
    const planned = plan();
    for (const day of ['03', '04', '05', '06', '07']) state().ensureSlotsForDate(`2025-03-${day}`);
    return plan().filter((moment) => !planned.includes(moment));
  };

  await openOn('2025-03-04');
  await state().setCourseStatus(COURSE, 'PAUSED', { autoResumeDateIso: '2025-03-06' });
  await openOn('2025-03-07');
  // The course went on the day before, though nobody opened the app.
  expect(plan().slice(0, 4)).toEqual(['03 08:00', '06 08:00', '07 08:00', '08 08:00']);
  expect(lookBack()).toEqual([]);

  await openOn('2025-03-08');
  await state().updateCourse({ ...state().snapshot.medications[0], schedule: daily('21:00') });
  expect(lookBack()).toEqual([]);

  const later = { ...state().snapshot.medications[0], schedule: daily('12:00') };
  await state().updateCourse(later, { effectiveDateIso: '2025-03-09' });
  await openOn('2025-03-10');
  state().ensureSlotsForDate('2025-03-08');
  expect(plan().filter((moment) => moment.startsWith('08'))).toEqual(['08 21:00']);

  await state().setCourseStatus(COURSE, 'PAUSED');
  await openOn('2025-03-12');
  await state().setCourseStatus(COURSE, 'ACTIVE');
  state().ensureSlotsForDate('2025-03-11');
  expect(plan().filter((moment) => moment.startsWith('11'))).toEqual([]);
});
