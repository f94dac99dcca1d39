import { readText, safeParseJsonObj } from '@/data/wire/readJson';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { Mark } from './marks';

/** The reason of a member's record whose owner has chosen what the family sees of him. */
export const PRIVACY_REASON = 'UPDATE_VISIBILITY';

/** What one intake took from a cabinet medicine's stock, or gave back. */
export interface StockChange {
  clientMutationId: string;
  stockDelta: number;
  batchId?: string;
}

/** What the unsent changes say of single records. */
export interface PendingChanges {
  /** The record's last change of its own. */
  lastOf(entityType: string, entityId: string): OutboxMutation | undefined;
  /**
   * The id of that change, unless a later one changed the record along with another: an intake or a purchase
   * its stock, a medicine the courses that draw on it. The server may know the id from a push whose answer was
   * lost, and would take the record for the one it already has.
   */
  freshIdOf(entityType: string, entityId: string, medicineOfCourse?: string | null): string | undefined;
  /** What a person did to the record last. Nothing for what the app did by itself: that yields to any person. */
  reasonOf(entityType: string, entityId: string): string | undefined;
  /** By slot, oldest first. */
  marks: ReadonlyMap<string, readonly Mark[]>;
  /** Oldest first. */
  stockChangesOf(medicineId: string): readonly StockChange[];
  /** The medicine was changed otherwise than by intakes, so that it has to be sent whole. */
  isMedicineEdited(medicineId: string): boolean;
}

/** Reads the outbox once, oldest first. `courseOfSlot` tells which course a slot belongs to. */
export function readPendingChanges(
  outbox: readonly OutboxMutation[],
  courseOfSlot: (slotId: string) => string | undefined,
): PendingChanges {
  const lastMutations = new Map<string, OutboxMutation>();
  const ownPositions = new Map<string, number>();
  const positionsAlong = new Map<string, number>();
  const reasons = new Map<string, string>();
  const marks = new Map<string, Mark[]>();
  const stockChanges = new Map<string, StockChange[]>();
  const editedMedicines = new Set<string>();

  outbox.forEach((mutation, position) => {
    const { entityType, entityId, operation } = mutation;
    lastMutations.set(recordKey(entityType, entityId), mutation);
    ownPositions.set(recordKey(entityType, entityId), position);
    if (!isAutomatic(mutation) && reasons.get(recordKey(entityType, entityId)) !== PRIVACY_REASON) {
      const isOfMode = entityType === 'family_member' && isPrivacyChoice(mutation);
      reasons.set(recordKey(entityType, entityId), isOfMode ? PRIVACY_REASON : operation);
    }
    if (entityType === 'cabinet_medicine' && operation !== 'DELETE' && operation !== 'SYNC_CONSUMERS') {
      editedMedicines.add(entityId);
    }

    const isMark = entityType === 'intake_slot' && isMarkOperation(operation);
    const isTransfer = entityType === 'shopping_item' && operation === 'TRANSFER';
    if (!isMark && !isTransfer) return;
    const payload = safeParseJsonObj(mutation.payloadJson);
    const medicineId = readText(payload.cabinetMedicineId, '').trim();
    if (medicineId) positionsAlong.set(recordKey('cabinet_medicine', medicineId), position);
    if (isTransfer) {
      if (!medicineId) return;
      editedMedicines.add(medicineId);
      // Without a reason of its own it would yield to a dose that was marked elsewhere, and the purchase be lost.
      reasons.set(recordKey('cabinet_medicine', medicineId), 'REPLENISH_BATCH');
      return;
    }

    marks.set(entityId, [...(marks.get(entityId) ?? []), mutation]);
    positionsAlong.set(recordKey('medication', courseOfSlot(entityId) ?? ''), position);
    const { stockDelta } = payload;
    if (medicineId && typeof stockDelta === 'number' && Number.isFinite(stockDelta) && stockDelta !== 0) {
      const batchId = readText(payload.batchId, '').trim();
      const change = {
        clientMutationId: mutation.clientMutationId,
        stockDelta,
        ...(batchId && { batchId }),
      };
      stockChanges.set(medicineId, [...(stockChanges.get(medicineId) ?? []), change]);
    }
  });

  const lastPosition = (key: string) => Math.max(ownPositions.get(key) ?? -1, positionsAlong.get(key) ?? -1);
  return {
    lastOf: (entityType, entityId) => lastMutations.get(recordKey(entityType, entityId)),
    freshIdOf(entityType, entityId, medicineOfCourse) {
      const key = recordKey(entityType, entityId);
      const medicineKey = recordKey('cabinet_medicine', medicineOfCourse ?? '');
      const isLast = ownPositions.get(key) === Math.max(lastPosition(key), lastPosition(medicineKey));
      return isLast ? lastMutations.get(key)?.clientMutationId : undefined;
    },
    reasonOf: (entityType, entityId) => reasons.get(recordKey(entityType, entityId)),
    marks,
    stockChangesOf: (medicineId) => stockChanges.get(medicineId) ?? [],
    isMedicineEdited: (medicineId) => editedMedicines.has(medicineId),
  };
}

export function isMarkOperation(operation: string): boolean {
  return operation === 'MARK_TAKEN' || operation === 'UNDO_TAKEN';
}

type Row = Pick<OutboxMutation, 'entityType'> & Partial<Pick<OutboxMutation, 'payloadJson'>>;

/** A pause has ended or a planned change taken effect, as far as this device knew of them. */
export function isAutomatic({ entityType, payloadJson = '' }: Row): boolean {
  return entityType === 'medication' && 'promotedCount' in safeParseJsonObj(payloadJson);
}

export function isPrivacyChoice({ entityType, payloadJson = '' }: Row): boolean {
  if (entityType === 'medication') return 'visibility' in safeParseJsonObj(payloadJson);
  return entityType === 'family_member' && 'intakeVisibility' in safeParseJsonObj(payloadJson);
}

function recordKey(entityType: string, entityId: string): string {
  return `${entityType}:${entityId}`;
}
