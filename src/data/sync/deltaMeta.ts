import { isPlainObject, readNumber } from '@/data/wire/readJson';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import type { DeltaMutation } from './deltaProtocol';
import { computeCabinetMetaDigest, computeEntityDigest } from './entityDigest';
import { deltaEntityKey, type VaultKind } from './entityKey';
import type { DeltaSyncMeta } from './types';
import { extractWireEntitiesFromSplit } from './wireEntities';

export function createEmptyDeltaSyncMeta(): DeltaSyncMeta {
  return { sharedCursor: 0, privateCursor: 0, entityVersions: {}, entityDigests: {}, cabinetMetaDigests: {} };
}

/** Makes a stored value usable: what it lacks is empty, what makes no sense is dropped. */
export function normalizeDeltaSyncMeta(stored: unknown): DeltaSyncMeta {
  if (!isPlainObject(stored)) return createEmptyDeltaSyncMeta();
  return {
    sharedCursor: readCursor(stored.sharedCursor),
    privateCursor: readCursor(stored.privateCursor),
    entityVersions: readMap(stored.entityVersions, readVersion),
    entityDigests: readMap(stored.entityDigests, readDigest),
    cabinetMetaDigests: readMap(stored.cabinetMetaDigests, readDigest),
  };
}

/** After the server took everything: what stands now is what both agree on. Records that are gone keep only their version. */
export function buildDigestsFromSplit(
  shared: AppSnapshot,
  vault: PrivateVault,
  meta?: DeltaSyncMeta,
): DeltaSyncMeta {
  const entityDigests: Record<string, string> = {};
  const cabinetMetaDigests: Record<string, string> = {};
  for (const [key, { entityType, payload }] of extractWireEntitiesFromSplit(shared, vault)) {
    entityDigests[key] = computeEntityDigest(payload, entityType);
    if (entityType === 'cabinet_medicine') cabinetMetaDigests[key] = computeCabinetMetaDigest(payload);
  }
  return { ...normalizeDeltaSyncMeta(meta), entityDigests, cabinetMetaDigests };
}

/**
 * Tells whether the server holds an intake that is no longer in its half here, shares a private record, or does not know
 * that a medicine is marked as listed: the intake that lists it sends nothing but its stock.
 */
export function hasLeftovers(
  shared: AppSnapshot,
  vault: PrivateVault,
  { entityDigests }: DeltaSyncMeta,
): boolean {
  const isShared =
    (entityType: string) =>
    ({ id }: { id: string }) =>
      deltaEntityKey('shared', entityType, id) in entityDigests;
  if (
    vault.medications.some(isShared('medication')) ||
    vault.cabinetMedicines.some(isShared('cabinet_medicine'))
  )
    return true;

  const isMarkUnheard = (vaultKind: VaultKind) => (medicine: CabinetMedicine) =>
    medicine.inShoppingList &&
    entityDigests[deltaEntityKey(vaultKind, 'cabinet_medicine', medicine.id)] !==
      computeEntityDigest(medicine, 'cabinet_medicine');
  if (
    shared.cabinetMedicines.some(isMarkUnheard('shared')) ||
    vault.cabinetMedicines.some(isMarkUnheard('private'))
  )
    return true;

  const agreedKeys = Object.keys(entityDigests);
  const holdsMoreThan = (records: readonly { id: string }[], vaultKind: VaultKind, entityType: string) => {
    const ids = new Set(records.map(({ id }) => id.trim()));
    const prefix = deltaEntityKey(vaultKind, entityType, '');
    return agreedKeys.some((key) => key.startsWith(prefix) && !ids.has(key.slice(prefix.length)));
  };
  return (
    holdsMoreThan(shared.intakeSlots, 'shared', 'intake_slot') ||
    holdsMoreThan(vault.intakeSlots, 'private', 'intake_slot') ||
    holdsMoreThan(shared.shoppingItems, 'shared', 'shopping_item')
  );
}

export type SentRecord = Pick<DeltaMutation, 'vaultKind' | 'entityType' | 'entityId' | 'operation'>;

/** Equals no digest. */
const IN_DOUBT = 'in doubt';

/**
 * After a push without an answer: the server may hold what was sent, or not. Whatever becomes of these records
 * here, they are sent again, even when they are changed back to what was last agreed on, or deleted.
 */
export function withDoubtAbout(meta: DeltaSyncMeta, sent: readonly SentRecord[]): DeltaSyncMeta {
  if (sent.length === 0) return meta;
  const entityDigests = { ...meta.entityDigests };
  const cabinetMetaDigests = { ...meta.cabinetMetaDigests };
  for (const { vaultKind, entityType, entityId, operation } of sent) {
    const key = deltaEntityKey(vaultKind, entityType, entityId);
    entityDigests[key] = IN_DOUBT;
    if (operation !== 'STOCK_DELTA') delete cabinetMetaDigests[key];
  }
  return { ...meta, entityDigests, cabinetMetaDigests };
}

/**
 * The cursor may pass over a push's own changes only when they fill the whole gap. Otherwise somebody else
 * changed the vault in between, and a pull from the old cursor has to fetch that.
 */
export function resolveSafeCursorAdvance(
  oldCursor: number,
  newCursor: number,
  ownSequenceNumbers: ReadonlySet<number>,
): { cursor: number; needsPull: boolean } {
  if (newCursor <= oldCursor) return { cursor: oldCursor, needsPull: false };
  const isGapFilled =
    ownSequenceNumbers.size === newCursor - oldCursor &&
    [...ownSequenceNumbers].every((number) => number > oldCursor && number <= newCursor);
  return isGapFilled ? { cursor: newCursor, needsPull: false } : { cursor: oldCursor, needsPull: true };
}

function readCursor(value: unknown): number {
  return Math.max(0, Math.floor(readNumber(value, 0)));
}

function readMap<Value>(stored: unknown, read: (value: unknown) => Value | null): Record<string, Value> {
  const map: Record<string, Value> = {};
  if (!isPlainObject(stored)) return map;
  for (const [key, value] of Object.entries(stored)) {
    const valid = read(value);
    if (valid !== null) map[key] = valid;
  }
  return map;
}

function readVersion(value: unknown): number | null {
  const number = Number(value);
  return Number.isFinite(number) && number >= 0 ? number : null;
}

function readDigest(value: unknown): string | null {
  return typeof value === 'string' && value !== '' ? value : null;
}
