import { isPlainObject, type JsonObject, readFields, readText } from '@/data/wire/readJson';
import type { VaultKind } from './entityKey';

/*
 * What travels in a delta synchronisation: single records instead of the whole family. Answers are read
 * leniently. What makes no sense in them counts as absent.
 */

interface MutatedEntity {
  /** Unique within a push. The server answers a second one of the same id without applying it. */
  clientMutationId: string;
  vaultKind: VaultKind;
  entityType: string;
  entityId: string;
  /** The server's version that this device knows, or 0. */
  baseEntityVersion: number;
}

export interface UpsertMutation extends MutatedEntity {
  operation: 'UPSERT';
  /** What the user did; the server may decide by it between two changes. */
  opReason?: string;
  payload: object;
}

export interface DeleteMutation extends MutatedEntity {
  operation: 'DELETE';
}

/** Intakes on several devices each add their part to the server's stock. */
export interface StockDeltaMutation extends MutatedEntity {
  operation: 'STOCK_DELTA';
  /** Negative for what was taken. */
  stockDelta: number;
  batchId?: string;
}

export type DeltaMutation = UpsertMutation | DeleteMutation | StockDeltaMutation;

/** A record as the server holds it. */
export interface DeltaEntity {
  entityType: string;
  entityId: string;
  entityVersion: number;
  deleted: boolean;
  payload: JsonObject | null;
}

const DELTA_OUTCOMES = [
  'APPLIED',
  'CONFLICT_MERGED',
  'CONFLICT_SERVER_WINS',
  'CONFLICT_TOMBSTONE_WINS',
  'DUPLICATE_IGNORED',
  'REJECTED',
] as const;
export type DeltaOutcome = (typeof DELTA_OUTCOMES)[number];

/** The server kept what it held. */
export function hasLost(outcome: DeltaOutcome | null): boolean {
  return outcome === 'CONFLICT_SERVER_WINS' || outcome === 'CONFLICT_TOMBSTONE_WINS';
}

export interface DeltaPushResult {
  clientMutationId: string;
  /** Null for one that this version does not know. */
  outcome: DeltaOutcome | null;
  /** The change's number in its vault, or 0. */
  serverSeq: number;
  vaultKind: VaultKind;
  entityType: string;
  entityId: string;
  entityVersion: number;
  deleted: boolean;
  entity: DeltaEntity | null;
}

/** Where the server stands, as far as this device knows. */
export interface ServerPosition {
  serverVersion: number;
  privateServerVersion: number;
  syncScopeId: string | null;
}

export interface DeltaPushAnswer extends ServerPosition {
  results: DeltaPushResult[];
  /** Null when the answer names none. */
  sharedCursor: number | null;
  privateCursor: number | null;
}

export interface PullPosition extends ServerPosition {
  sharedCursor: number;
  privateCursor: number;
}

export interface DeltaPullPage extends PullPosition {
  sharedDeltas: DeltaEntity[];
  privateDeltas: DeltaEntity[];
  hasMore: boolean;
  scopeChanged: boolean;
  resetRequired: boolean;
  hasChanges: boolean;
  hasPrivateChanges: boolean;
}

export function readDeltaPushAnswer(data: unknown, known: ServerPosition): DeltaPushAnswer {
  const { results, sharedCursor, privateCursor } = readFields<JsonObject>(data);
  return {
    ...readServerPosition(data, known),
    results: readList(results).map(readPushResult),
    sharedCursor: numberOr(sharedCursor, null),
    privateCursor: numberOr(privateCursor, null),
  };
}

export function readDeltaPullPage(data: unknown, known: PullPosition): DeltaPullPage {
  const page = readFields<JsonObject>(data);
  return {
    ...readServerPosition(data, known),
    sharedDeltas: readList(page.sharedDeltas).map(readEntity),
    privateDeltas: readList(page.privateDeltas).map(readEntity),
    sharedCursor: numberOr(page.sharedCursor, known.sharedCursor),
    privateCursor: numberOr(page.privateCursor, known.privateCursor),
    hasMore: page.hasMore === true,
    scopeChanged: page.scopeChanged === true,
    resetRequired: page.resetRequired === true,
    hasChanges: page.hasChanges === true,
    hasPrivateChanges: page.hasPrivateChanges === true,
  };
}

/** What an answer does not say stays as it was known, but for the name of a family that the user is no longer in. */
export function readServerPosition(data: unknown, known: ServerPosition): ServerPosition {
  const { serverVersion, privateServerVersion, syncScopeId, scopeChanged } = readFields<JsonObject>(data);
  return {
    serverVersion: numberOr(serverVersion, known.serverVersion),
    privateServerVersion: numberOr(privateServerVersion, known.privateServerVersion),
    syncScopeId: readText(syncScopeId, '') || (scopeChanged === true ? null : known.syncScopeId),
  };
}

function readPushResult(result: JsonObject): DeltaPushResult {
  const { serverSeq, vaultKind, entity } = result;
  return {
    clientMutationId: readText(result.clientMutationId, ''),
    outcome: DELTA_OUTCOMES.find((outcome) => outcome === result.outcome) ?? null,
    serverSeq: numberOr(serverSeq, 0),
    vaultKind: vaultKind === 'private' ? 'private' : 'shared',
    entityType: readText(result.entityType, ''),
    entityId: readText(result.entityId, ''),
    entityVersion: numberOr(result.entityVersion, 0),
    deleted: result.deleted === true,
    entity: isPlainObject(entity) ? readEntity(entity) : null,
  };
}

function readEntity(entity: JsonObject): DeltaEntity {
  const { payload } = entity;
  return {
    entityType: readText(entity.entityType, ''),
    entityId: readText(entity.entityId, ''),
    entityVersion: numberOr(entity.entityVersion, 0),
    deleted: entity.deleted === true,
    payload: isPlainObject(payload) ? payload : null,
  };
}

function readList(value: unknown): JsonObject[] {
  return Array.isArray(value) ? value.filter((item) => isPlainObject(item)) : [];
}

function numberOr<Default>(value: unknown, fallback: Default): number | Default {
  return typeof value === 'number' && Number.isFinite(value) ? value : fallback;
}
