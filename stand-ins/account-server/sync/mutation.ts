/*
 * Reads what a device sent into a mutation whose fields, apart from the payload, have defaults,
 * and offers the two measures for setting it against a held record: version and time.
 */
import type { DeltaOutcome } from '@/data/sync/deltaProtocol';
import type { VaultKind } from '@/data/sync/entityKey';
import { readFields, readNumber, readText } from '@/data/wire/readJson';
import type { StoredEntity } from './vault';

/** What became of a mutation, and the record as it stands after it. */
export type Decision = [DeltaOutcome, StoredEntity | null];

export interface Mutation {
  clientMutationId: string;
  vaultKind: VaultKind;
  entityType: string;
  entityId: string;
  operation: string;
  /**
   * The version the sender last knew. Without one it is 0, which is below the version of any
   * written record, as those start at 1.
   */
  baseEntityVersion: number;
  opReason: string;
  payload: unknown;
  stockDelta: number;
  batchId: string;
}

/**
 * Any vault kind other than "private" counts as shared. The payload is passed on unread.
 */
export function readMutation(sent: unknown): Mutation {
  const fields = readFields<Mutation>(sent);
  return {
    clientMutationId: readText(fields.clientMutationId, ''),
    vaultKind: fields.vaultKind === 'private' ? 'private' : 'shared',
    entityType: readText(fields.entityType, ''),
    entityId: readText(fields.entityId, '').trim(),
    operation: readText(fields.operation, ''),
    baseEntityVersion: readNumber(fields.baseEntityVersion, 0),
    opReason: readText(fields.opReason, ''),
    payload: fields.payload,
    stockDelta: readNumber(fields.stockDelta, 0),
    batchId: readText(fields.batchId, ''),
  };
}

/** Whoever made the mutation did not know the record as it is held. */
export function isOutdated({ baseEntityVersion }: Mutation, held: StoredEntity | null): boolean {
  // With base 3, a held version 4 is outdated and a held 3 is not. Where nothing is held, nothing
  // can be outdated.
  return held !== null && held.entityVersion > baseEntityVersion;
}

export function timeOf(record: object): number {
  return readNumber(readFields<{ updatedAtEpochMs: number }>(record).updatedAtEpochMs, 0);
}
