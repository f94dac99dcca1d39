import { readText, safeParseJsonObj } from '@/data/wire/readJson';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { TombstonesByType } from '../applyEntities';
import { isAutomatic, isMarkOperation, isPrivacyChoice } from '../pendingChanges';

export type PendingMutation = Pick<OutboxMutation, 'entityType' | 'entityId' | 'operation'> &
  Partial<Pick<OutboxMutation, 'payloadJson' | 'createdAtEpochMs'>>;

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
  /** When it was taken back, if that was the last of the two. */
  takenBackAt(slotId: string): number | undefined;
  /** It was chosen here what the family sees of the member, or of the course. */
  isPrivacyChosen(id: string): boolean;
  /** The server has deleted it from one half, perhaps to hold it in the other. */
  hasTombstone(entityType: SyncEntityType, id: string): boolean;
}

const STOPPING = ['STATUS_ARCHIVED', 'STATUS_PAUSED', 'STATUS_COMPLETED', 'DELETE'];

export function readPendingEdits(
  mutations: readonly PendingMutation[],
  tombstones: TombstonesByType = new Map(),
): PendingEdits {
  const pending = new Set<string>();
  const deleted = new Set<string>();
  const stoppedCourses = new Set<string>();
  const lastMarks = new Map<string, PendingMutation>();
  const privacyChoices = new Set<string>();
  for (const mutation of mutations) {
    // It is done anew on what arrives, which may hold a person's decision.
    if (isAutomatic(mutation)) continue;
    const { entityType, entityId, operation: written, payloadJson = '{}' } = mutation;
    const key = `${entityType}:${entityId}`;
    const operation = written.toUpperCase();
    pending.add(key);
    if (operation === 'DELETE') deleted.add(key);
    // A purchase that was put away has changed its medicine too.
    if (entityType === 'shopping_item' && operation === 'TRANSFER') {
      pending.add(`cabinet_medicine:${readText(safeParseJsonObj(payloadJson).cabinetMedicineId, '')}`);
    }
    if (entityType === 'medication' && STOPPING.includes(operation)) stoppedCourses.add(entityId);
    if (entityType === 'intake_slot' && isMarkOperation(operation))
      lastMarks.set(entityId, { ...mutation, operation });
    if (isPrivacyChoice(mutation)) privacyChoices.add(entityId);
  }
  const isPending = (entityType: SyncEntityType, id: string) => pending.has(`${entityType}:${id}`);
  const hasTombstone = (entityType: SyncEntityType, id: string) =>
    Boolean(tombstones.get(entityType)?.has(id));
  return {
    isPending,
    hasTombstone,
    isDeletedHere: (entityType, id) => deleted.has(`${entityType}:${id}`),
    isDeletedThere: (entityType, id) => hasTombstone(entityType, id) && !isPending(entityType, id),
    isCourseStopped: (courseId) => stoppedCourses.has(courseId),
    isMarked: (slotId) => lastMarks.has(slotId),
    takenBackAt(slotId) {
      const last = lastMarks.get(slotId);
      return last?.operation === 'UNDO_TAKEN'
        ? (last.createdAtEpochMs ?? Number.POSITIVE_INFINITY)
        : undefined;
    },
    isPrivacyChosen: (id) => privacyChoices.has(id),
  };
}
