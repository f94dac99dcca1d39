import type { SyncEntityType } from '@/domain/records/enumerations';
import type { PendingEdits } from './pendingEdits';

interface Identified {
  id: string;
}

interface Timed extends Identified {
  updatedAtEpochMs?: number;
}

/**
 * Merges two lists of records. The server's order stays, with what only this device has behind it. What was
 * deleted on either side is gone, unless this device has changed it since.
 */
export function mergeRecords<Item extends Identified>(
  local: readonly Item[],
  server: readonly Item[],
  entityType: SyncEntityType,
  edits: PendingEdits,
  choose: (local: Item, server: Item) => Item = (ours, theirs) =>
    edits.isPending(entityType, theirs.id) ? ours : theirs,
): Item[] {
  const localById = new Map(local.map((record) => [record.id, record]));
  const serverIds = new Set(server.map(({ id }) => id));
  const chosen = server.map((theirs) => {
    const ours = localById.get(theirs.id);
    return ours ? choose(ours, theirs) : theirs;
  });
  const onlyLocal = local.filter(({ id }) => !serverIds.has(id) && !edits.isDeletedThere(entityType, id));
  return [...chosen, ...onlyLocal].filter(({ id }) => !edits.isDeletedHere(entityType, id));
}

/** Of two versions the later one counts, the server's where both are of one time or one has none. */
export function mergeByUpdatedAt<Item extends Timed>(
  local: readonly Item[],
  server: readonly Item[],
  entityType: SyncEntityType,
  edits: PendingEdits,
): Item[] {
  return mergeRecords(local, server, entityType, edits, (ours, theirs) => {
    const isLater =
      ours.updatedAtEpochMs && theirs.updatedAtEpochMs && ours.updatedAtEpochMs > theirs.updatedAtEpochMs;
    return isLater || edits.isPending(entityType, ours.id) ? ours : theirs;
  });
}
