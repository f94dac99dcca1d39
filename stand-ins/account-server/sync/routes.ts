/*
 * Answers the sync requests of a signed-in user, either as whole documents or as deltas of single
 * records. Each route first finds the user and his space; pushes then demand that the sender means
 * this family, while pulls only report a changed scope. The sequence of each vault serves as
 * version and as cursor, so the shared and the private side are tracked apart, and a push reads
 * them after its writes.
 */
import { readFields, readNumber, readText } from '@/data/wire/readJson';
import type { Context } from '../context';
import { type Space, spaceOf, type User } from '../data';
import { type Call, Refusal, type Routes } from '../routing';
import { applyMutations, toDeltaEntity } from './deltaPush';
import { privateDocument, snapshotDocument, storeDocuments } from './documents';
import { entitiesAfter, type Vault } from './vault';

const LARGEST_PUSH = 400;

export function syncRoutes({ data, signedIn, hasDeltaSync }: Context): Routes {
  function place(call: Call): { user: User; space: Space } {
    const { user } = signedIn(call);
    return { user, space: spaceOf(data, user) };
  }

  const deltaRoutes: Routes = {
    'POST /v1/sync/delta/push'(call) {
      const { user, space } = place(call);
      // Checked before any mutation is applied, so that changes meant for one family do not land
      // in another.
      demandScope(space, call.body.syncScopeId);
      const mutations = Array.isArray(call.body.mutations) ? call.body.mutations : [];
      // The whole push is refused and nothing of it applied: 400 pass, 401 do not.
      if (mutations.length > LARGEST_PUSH)
        throw new Refusal(413, 'TOO_MANY_MUTATIONS', `At most ${LARGEST_PUSH} changes at once`);
      const vaults = { shared: space.vault, private: user.vault };
      const results = applyMutations(vaults, mutations);
      return {
        results,
        sharedCursor: space.vault.sequence,
        privateCursor: user.vault.sequence,
        ...versionsOf(space, user),
      };
    },

    'GET /v1/sync/delta/pull'(call) {
      const { user, space } = place(call);
      const scopeChanged = !isScopeOf(space, call.query.get('scope'));
      // A missing limit and a limit of 0 both read as 0 and so become 500.
      const limit = Math.max(1, numberIn(call, 'limit') || 500);
      const since = numberIn(call, 'sharedCursor');
      // A cursor from the future is one of data that this server has lost.
      const resetRequired = !scopeChanged && since > space.vault.sequence;
      // After a change of family or a reset the shared records are read from the start, as the
      // device's cursor says nothing about this vault.
      const shared = readPage(space.vault, scopeChanged || resetRequired ? 0 : since, limit);
      // Both vaults share one limit: with 500 and 480 shared records, 20 private ones fit. If none
      // fit, the private cursor stays put and hasMore brings the device back.
      const own = readPage(user.vault, numberIn(call, 'privateCursor'), limit - shared.entities.length);
      return {
        sharedDeltas: shared.entities,
        privateDeltas: own.entities,
        sharedCursor: shared.cursor,
        privateCursor: own.cursor,
        hasMore: shared.hasMore || own.hasMore,
        scopeChanged,
        resetRequired,
        hasChanges: shared.entities.length > 0,
        hasPrivateChanges: own.entities.length > 0,
        ...versionsOf(space, user),
      };
    },
  };

  // Without delta sync the spread adds nothing, so the delta routes do not exist at all.
  return {
    ...(hasDeltaSync && deltaRoutes),

    'POST /v1/sync/push'(call) {
      const { user, space } = place(call);
      const { baseVersion, syncScopeId, mutations, fullState, privateState } = call.body;
      demandScope(space, syncScopeId);
      // A whole document replaces everything, so it is taken only from a device that knew the
      // latest state. Otherwise changes made since then would be overwritten; the refusal carries
      // the current state along.
      if (readNumber(baseVersion, 0) !== space.vault.sequence) {
        throw new Refusal(409, 'SYNC_CONFLICT', 'Somebody else has changed the family meanwhile', {
          ...versionsOf(space, user),
          state: snapshotDocument(space.vault, user),
          serverTimeEpochMs: Date.now(),
        });
      }
      storeDocuments(space.vault, user, fullState, privateState);
      return {
        ...versionsOf(space, user),
        appliedMutationIds: (Array.isArray(mutations) ? mutations : []).map(
          (mutation) => readFields<{ clientMutationId: string }>(mutation).clientMutationId,
        ),
      };
    },

    'GET /v1/sync/pull'(call) {
      const { user, space } = place(call);
      const scopeChanged = !isScopeOf(space, call.query.get('scope'));
      const state = snapshotDocument(space.vault, user);
      // An empty family never counts as changed, even in a new scope, since there is no document
      // to send.
      const hasChanges = state !== null && (scopeChanged || numberIn(call, 'since') !== space.vault.sequence);
      const privateState = privateDocument(user);
      // The flag can be true without a privateState beside it: a private vault whose records were
      // all deleted has a new sequence but no document.
      const hasPrivateChanges = numberIn(call, 'privateSince') !== user.vault.sequence;
      return {
        ...versionsOf(space, user),
        scopeChanged,
        hasChanges,
        hasPrivateChanges,
        ...(hasChanges && { state }),
        ...(hasPrivateChanges && privateState && { privateState }),
        serverTimeEpochMs: Date.now(),
      };
    },
  };
}

/** The name of the user's family, which every device gives with its changes. */
export function scopeIdOf({ id, soloUserId, members }: Space): string {
  // The name changes from solo to group as soon as a second member is there.
  return soloUserId && members.length <= 1 ? `solo:${soloUserId}` : `group:${id}`;
}

/** Whoever was joined by others may still use the name from before: the data is the same. */
function isScopeOf({ id, soloUserId }: Space, scopeId: unknown): boolean {
  // A request that names no scope is accepted as well.
  return !scopeId || scopeId === `group:${id}` || (soloUserId !== null && scopeId === `solo:${soloUserId}`);
}

function demandScope(space: Space, scopeId: unknown): void {
  if (isScopeOf(space, scopeId)) return;
  const syncScopeId = scopeIdOf(space);
  throw new Refusal(409, 'SYNC_SCOPE_CHANGED', 'You are in another family now', { syncScopeId });
}

function versionsOf(space: Space, { vault }: User): object {
  return {
    serverVersion: space.vault.sequence,
    privateServerVersion: vault.sequence,
    syncScopeId: scopeIdOf(space),
  };
}

function readPage(vault: Vault, cursor: number, limit: number) {
  const waiting = entitiesAfter(vault, cursor);
  // A negative end would make slice count from the back, hence the lower bound of 0.
  const page = waiting.slice(0, Math.max(0, limit));
  const hasMore = page.length < waiting.length;
  // With cursor 10, limit 2 and changes 11, 12 and 15 waiting, the page ends at cursor 12 and the
  // next one brings 15. A last page moves the cursor to the vault's sequence. An empty page with
  // more waiting keeps the cursor it was given.
  return {
    entities: page.map(toDeltaEntity),
    cursor: hasMore ? (page.at(-1)?.sequence ?? cursor) : vault.sequence,
    hasMore,
  };
}

function numberIn({ query }: Call, name: string): number {
  // Cursors and limits are whole and not negative: 7.9 becomes 7, and anything below zero becomes
  // 0.
  return Math.max(0, Math.floor(readNumber(readText(query.get(name), '0'), 0)));
}
