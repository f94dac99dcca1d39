import { isDeepStrictEqual } from 'node:util';
import type { JsonObject } from '@/data/wire/readJson';
import type { SyncEntityType } from '@/domain/records/enumerations';

/** One record with its place in the order of changes. Deleted ones stay, so that every device hears of it. */
export interface StoredEntity {
  entityType: SyncEntityType;
  entityId: string;
  entityVersion: number;
  deleted: boolean;
  payload: JsonObject | null;
  sequence: number;
  /** Of an intake: when its mark was last taken back. It outlives the record's later forms, and its deletion. */
  takenBackAtMs?: number;
}

/** A family's shared records, or one user's private ones. */
export interface Vault {
  /** The number of the last change: cursor and version at once. */
  sequence: number;
  /** By type and id, joined by ":". */
  entities: Record<string, StoredEntity>;
  /** A repeated mutation is not carried out twice. False for one that lost. */
  seenMutationIds: Record<string, boolean>;
}

export function createVault(): Vault {
  return { sequence: 0, entities: {}, seenMutationIds: {} };
}

export function findEntity(vault: Vault, entityType: SyncEntityType, entityId: string): StoredEntity | null {
  return vault.entities[`${entityType}:${entityId}`] ?? null;
}

/** Null deletes. Nothing happens where nothing would change. */
export function writeEntity(
  vault: Vault,
  entityType: SyncEntityType,
  entityId: string,
  payload: JsonObject | null,
): StoredEntity {
  const before = findEntity(vault, entityType, entityId);
  if (before && isDeepStrictEqual(before.payload, payload)) return before;
  vault.sequence += 1;
  const entity = {
    ...before,
    entityType,
    entityId,
    entityVersion: (before?.entityVersion ?? 0) + 1,
    deleted: payload === null,
    payload,
    sequence: vault.sequence,
  };
  vault.entities[`${entityType}:${entityId}`] = entity;
  return entity;
}

/** In the order of their changes. */
export function entitiesAfter(vault: Vault, sequence: number): StoredEntity[] {
  return Object.values(vault.entities)
    .filter((entity) => entity.sequence > sequence)
    .sort((a, b) => a.sequence - b.sequence);
}
