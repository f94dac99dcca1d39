import type { Course, IntakeSlot } from '@/domain/records/course';
import type { OutboxMutation } from '@/domain/records/outbox';
import { readSlotId } from '@/domain/schedule/slots';

/** An intake was marked as taken, or taken back. */
export type Mark = Pick<OutboxMutation, 'clientMutationId' | 'operation' | 'createdAtEpochMs'>;

/**
 * Gives the slot as a mark or an undo left it, for one that was changed again before it was sent. It holds what the
 * server decides by.
 */
export function slotAfter({ operation, createdAtEpochMs }: Mark, slot: IntakeSlot): IntakeSlot {
  const { id, medicationId, memberId, dateIso, scheduledTimeIso } = slot;
  const openStatus = scheduledTimeIso ? 'DUE' : 'PRN';
  return {
    id,
    medicationId,
    memberId,
    dateIso,
    scheduledTimeIso,
    status: operation === 'MARK_TAKEN' ? 'TAKEN' : openStatus,
    preTakenStatus: openStatus,
    updatedAtEpochMs: createdAtEpochMs,
  };
}

/** An intake that was taken back is gone when its time is no longer planned. The undo still has to be told. */
export function recallSlot(id: string, courses: readonly Course[]): IntakeSlot | undefined {
  const planned = readSlotId(id);
  const course = courses.find((other) => other.id === planned?.medicationId);
  return planned && course && { id, ...planned, memberId: course.memberId, status: 'DUE' };
}
