import { timeOfMark } from '@/domain/intakes/takenTime';
import type { IntakeSlot } from '@/domain/records/course';
import { deterministicSlotId } from '@/domain/schedule/slots';
import { isCareSlotId } from '@/notifications/slotIdentifiers';
import { TEST_SLOT_ID } from '@/notifications/targets';
import type { PendingIntakeAction } from '@/notifications/types';
import type { StoreContext } from '../storeContext';
import { canStoreViewerManageMember, isDateText } from '../storeHelpers';
import type { StoreGet } from '../storeState';
import { findCourse, findSlot } from './intakeChanges';
import { withDayAsPlanned } from './surplusSlots';

/** Every "Take" that was pressed on an alarm counts, whatever has become of the course's plan since. */
export function createAlarmTakes({ get, set, notifications, currentSessionEpoch }: StoreContext) {
  /** A press may come by two ways. The second waits for the save of the first, and marks nothing anew. */
  const marks = new Map<string, Promise<string>>();

  async function mark(press: PendingIntakeAction): Promise<string> {
    const slot = findSlotOfAlarm(get, press) ?? addSlotOfAlarm(press);
    if (!slot) return press.slotId;
    if (isTakenBackSince(slot, press)) return slot.id;
    await get().markSlotTaken(slot.id, { takenAtIso: timeOfPress(slot, press.timestampMs) });
    return slot.id;
  }

  /** The alarm rang by a plan that the course no longer has. */
  function addSlotOfAlarm({ medicationId = '', dateIso, scheduledTime }: PendingIntakeAction) {
    const { snapshot } = get();
    const course = findCourse(snapshot, medicationId);
    if (!course || !scheduledTime || !isDateText(dateIso)) return undefined;
    if (!canStoreViewerManageMember(get(), course.memberId)) return undefined;
    const slot: IntakeSlot = {
      id: deterministicSlotId(course.id, dateIso, scheduledTime),
      medicationId,
      memberId: course.memberId,
      dateIso,
      scheduledTimeIso: scheduledTime,
      status: 'DUE',
    };
    const withIntake = (intake: IntakeSlot) => ({
      ...snapshot,
      intakeSlots: [...snapshot.intakeSlots, intake],
    });
    // The day makes room for it as it will be once it is marked.
    const { intakeSlots } = withDayAsPlanned(withIntake({ ...slot, status: 'TAKEN' }), slot);
    set({
      snapshot: {
        ...snapshot,
        intakeSlots: intakeSlots.map((other) => (other.id === slot.id ? slot : other)),
      },
    });
    return slot;
  }

  function markTakenAtAlarm(press: PendingIntakeAction): Promise<string> {
    const key = keyOfPress(press);
    const marked = marks.get(key) ?? mark(press);
    marks.set(key, marked);
    marked.catch(() => marks.delete(key));
    return marked;
  }

  return {
    markTakenAtAlarm,

    /** For whoever cannot wait until the shell has applied them. It is the shell that acknowledges them. */
    async applyPressedTakes(): Promise<void> {
      const epoch = currentSessionEpoch();
      const presses = await notifications.drainPendingIntakeActions().catch(() => []);
      if (epoch !== currentSessionEpoch()) return;
      await Promise.allSettled(presses.filter(isTakeOfIntake).map(markTakenAtAlarm));
    },
  };
}

/** The alarm may ring on a day whose intakes are not planned yet; then its slot has another id, or none. */
export function findSlotOfAlarm(
  get: StoreGet,
  { slotId, medicationId, dateIso, scheduledTime }: PendingIntakeAction,
): IntakeSlot | undefined {
  const known = findSlot(get().snapshot, slotId);
  if (known || !scheduledTime || !isDateText(dateIso)) return known;
  get().ensureSlotsForDate(dateIso);
  return get().snapshot.intakeSlots.find(
    (slot) =>
      slot.medicationId === medicationId &&
      slot.dateIso === dateIso &&
      (slot.scheduledTimeIso === scheduledTime || slot.oneTimeOverrideTimeIso === scheduledTime),
  );
}

export function keyOfPress({
  actionId,
  slotId,
  action,
  timestampMs,
  newTimeHHmm = '',
}: PendingIntakeAction): string {
  return actionId || [slotId, action, timestampMs, newTimeHHmm].join(':');
}

function isTakeOfIntake({ action, slotId }: PendingIntakeAction): boolean {
  return action === 'TAKE' && Boolean(slotId) && slotId !== TEST_SLOT_ID && !isCareSlotId(slotId);
}

/**
 * Only that takes back a Take. A skip or a snooze does not: whoever chose it did not know that the medicine had been
 * taken.
 */
function isTakenBackSince(
  { status, preTakenStatus, updatedAtEpochMs = 0 }: IntakeSlot,
  { timestampMs }: PendingIntakeAction,
): boolean {
  return (
    Boolean(preTakenStatus) && status === preTakenStatus && timestampMs > 0 && updatedAtEpochMs > timestampMs
  );
}

/** The medicine was taken when the button was pressed, which may be long ago. Without a sound time that is now. */
function timeOfPress(slot: IntakeSlot, timestampMs: number): string | null | undefined {
  return timestampMs > 0 && timestampMs <= Date.now() ? timeOfMark(slot, timestampMs) : undefined;
}
