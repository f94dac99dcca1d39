import { addDays, todayIso } from '@/core/dates';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { pickFrom } from '../../../tests/fixtures/random';
import { canStoreViewerManageMember, resolveStoreViewer } from '../storeHelpers';
import type { TestDevice } from './createTestDevices';
import { dailyAt, editCourse } from './createTestFamily';
import type { Ledger } from './ledger';

/** Does one thing that the device's user can do with what it shows, and notes it. */
export type FamilyAct = (
  device: TestDevice,
  random: () => number,
  ledger: Ledger,
) => Promise<unknown> | undefined;

function coursesOf(device: TestDevice): Course[] {
  const state = device.state();
  return state.snapshot.medications.filter(({ memberId }) => canStoreViewerManageMember(state, memberId));
}

/** Of today and tomorrow, so that people often meet. */
function onIntake(
  act: Parameters<Ledger['answer']>[2],
  perform: (device: TestDevice, slot: IntakeSlot) => Promise<void>,
): FamilyAct {
  return (device, random, ledger) => {
    const courseIds = coursesOf(device).map(({ id }) => id);
    const days = [todayIso(), addDays(todayIso(), 1)];
    const fits = ({ status }: IntakeSlot) =>
      act === 'undo' ? status === 'TAKEN' || status === 'MISSED' : status !== 'TAKEN';
    const slots = device
      .state()
      .snapshot.intakeSlots.filter(
        (slot) => courseIds.includes(slot.medicationId) && days.includes(slot.dateIso) && fits(slot),
      );
    if (slots.length === 0) return undefined;
    const slot = pickFrom(random, slots);
    ledger.answer(device, slot, act);
    return perform(device, slot);
  };
}

export const take = onIntake('take', (device, { id }) => device.state().markSlotTaken(id));
export const undo = onIntake('undo', async (device, { id }) => {
  const { snapshot, undoSlotTaken } = device.state();
  const undone = undoSlotTaken(id);
  // It has only said that somebody else's mark stands: that is meant.
  await (device.state().snapshot === snapshot ? undoSlotTaken(id) : undone);
});
export const skip = onIntake('skip', (device, { id }) => device.state().skipSlot(id, 'FORGOT'));
export const snooze = onIntake('snooze', (device, { id }) => device.state().rescheduleSlot(id, '23:00'));

export const changeTimes: FamilyAct = (device, random, ledger) => {
  const course = pickFrom(random, coursesOf(device));
  const schedule = dailyAt(
    pickFrom(random, ['08:00', '09:00', '10:00']),
    pickFrom(random, ['20:00', '21:00']),
  );
  ledger.decide(device, course, { schedule });
  return editCourse(device, course.id, { schedule });
};

export const pauseOrResume: FamilyAct = (device, random, ledger) => {
  const course = pickFrom(random, coursesOf(device));
  const status = course.status === 'ACTIVE' ? 'PAUSED' : 'ACTIVE';
  ledger.decide(device, course, { status });
  return device.state().setCourseStatus(course.id, status);
};

export const hideOrShow: FamilyAct = (device, _random, ledger) => {
  const course = coursesOf(device).find(
    ({ memberId }) => memberId === resolveStoreViewer(device.state())?.id,
  );
  if (!course) return undefined;
  const visibility = course.visibility === 'PRIVATE' ? 'SHARED' : 'PRIVATE';
  ledger.decide(device, course, { visibility });
  return device.state().setCourseVisibility(course.id, visibility);
};
