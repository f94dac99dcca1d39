import { readText, safeParseJsonObj } from '@/data/wire/readJson';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { TombstonesByType } from '../applyEntities';
import { isMarkOperation } from '../pendingChanges';

export type PendingMutation = Pick<OutboxMutation, 'entityType' | 'entityId' | 'operation'> &
  Partial<Pick<OutboxMutation, 'payloadJson'>>;

/** What the merge asks of the changes that the server has not seen. */
export interface PendingEdits {
  isPending(entityType: SyncEntityType, id: string): boolean;
  isDeletedHere(entityType: SyncEntityType, id: string): boolean;
  /** Deleted on the server, and not changed here since. */
  isDeletedThere(entityType: SyncEntityType, id: string): boolean;
  /** Paused, completed, archived or deleted here. */
  isCourseStopped(courseId: string): boolean;
  /** The slot was marked as taken here, or taken back. */
  isMarked(slotId: string): boolean;
}

const STOPPING = ['STATUS_ARCHIVED', 'STATUS_PAUSED', 'STATUS_COMPLETED', 'DELETE'];

export function readPendingEdits(
  mutations: readonly PendingMutation[],
  tombstones: TombstonesByType = new Map(),
): PendingEdits {
  const pending = new Set<string>();
  const deleted = new Set<string>();
  const stoppedCourses = new Set<string>();
  const markedSlots = new Set<string>();
  for (const { entityType, entityId, operation: written, payloadJson = '{}' } of mutations) {
    const key = `${entityType}:${entityId}`;
    const operation = written.toUpperCase();
    pending.add(key);
    if (operation === 'DELETE') deleted.add(key);
    // A purchase that was put away has changed its medicine too.
    if (entityType === 'shopping_item' && operation === 'TRANSFER') {
      pending.add(`cabinet_medicine:${readText(safeParseJsonObj(payloadJson).cabinetMedicineId, '')}`);
    }
    if (entityType === 'medication' && STOPPING.includes(operation)) stoppedCourses.add(entityId);
    if (entityType === 'intake_slot' && isMarkOperation(operation)) markedSlots.add(entityId);
  }
  const isPending = (entityType: SyncEntityType, id: string) => pending.has(`${entityType}:${id}`);
  return {
    isPending,
    isDeletedHere: (entityType, id) => deleted.has(`${entityType}:${id}`),
    isDeletedThere: (entityType, id) =>
      Boolean(tombstones.get(entityType)?.has(id)) && !isPending(entityType, id),
    isCourseStopped: (courseId) => stoppedCourses.has(courseId),
    isMarked: (slotId) => markedSlots.has(slotId),
  };
}
