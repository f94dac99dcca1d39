import type { SyncEntityType } from './enumerations';

/** One local change that the account server has not seen yet. */
export interface OutboxMutation {
  /** A full random UUID. */
  clientMutationId: string;
  entityType: SyncEntityType;
  /** The changed record's id; for "settings" the name of the setting. */
  entityId: string;
  operation: string;
  /** A JSON object as text, "{}" when the operation carries nothing. */
  payloadJson: string;
  createdAtEpochMs: number;
  attempts: number;
  lastError?: string | null;
}

/** What an action says of its change; the store adds id and time when it queues it. */
export type NewOutboxMutation = Pick<OutboxMutation, 'entityType' | 'entityId' | 'operation' | 'payloadJson'>;
