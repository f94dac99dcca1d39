import {
  applyDeltaEntitiesToSplit,
  type TombstonesByType,
  unheardPrivateTombstones,
} from '@/data/sync/applyEntities';
import { createEmptyDeltaSyncMeta } from '@/data/sync/deltaMeta';
import {
  type DeltaEntity,
  type DeltaPullPage,
  readDeltaPullPage,
  readServerPosition,
} from '@/data/sync/deltaProtocol';
import { deltaEntityKey } from '@/data/sync/entityKey';
import { withStockShown } from '@/data/sync/pushResults';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { decodePrivateVaultFromWire, decodeSnapshotFromWire } from '@/data/wire/snapshotWire';
import type { PrivateVault } from '@/domain/records/snapshot';
import { withDaysLeftOut } from '../intakes/daysLeftOut';
import type { StoreData } from '../storeState';
import { forgetAcceptedInvite } from './acceptedInvite';
import { splitForUser } from './syncFamily';
import { failureOf, SYNCED, type SyncPass, serverPositionOf } from './syncPass';
import { familyAgreedOn, takeIn } from './syncReceive';

const ENTITIES_PER_PAGE = 500;

/** Brings what others changed. Gives whether another pass has to follow. */
export async function pullChanges(pass: SyncPass): Promise<boolean> {
  const start = pass.store.get();
  const needsRerun =
    (await pullDelta(pass)) ?? (await takeInWhole(pass, start, await fetchWhole(pass, start)));
  pass.store.memory.isPullDue = false;
  // Whether he has joined by it is known now.
  await pass.inSession(forgetAcceptedInvite(pass.store));
  if (!needsRerun) await addDaysLeftOut(pass);
  return needsRerun;
}

async function addDaysLeftOut({ store, epoch, userId, inSession }: SyncPass): Promise<void> {
  const snapshot = withDaysLeftOut(store);
  if (snapshot === store.get().snapshot) return;
  store.set({ snapshot });
  await inSession(store.persistLatestStateSerialized(epoch, userId));
}

/** Gives null when the server knows no delta synchronisation. */
async function pullDelta(pass: SyncPass): Promise<boolean | null> {
  const start = pass.store.get();
  const pulled = await fetchPages(pass, start);
  return pulled && takeInPages(pass, start, pulled);
}

/**
 * The same, but takes nothing in while both halves stand on the server as this device last saw them. Where the server
 * counts its records it always does, for then they can be sent one by one: a whole vault would replace what another
 * device sends meanwhile.
 */
export async function pullIfChanged(pass: SyncPass): Promise<boolean | 'unchanged'> {
  const start = pass.store.get();
  const pages = await fetchPages(pass, start);
  const pulled = pages ?? (await fetchWhole(pass, start));
  const { serverVersion, privateServerVersion } = readServerPosition(pulled, start);
  const isUnchanged =
    !pages?.sharedCursor &&
    pulled.scopeChanged !== true &&
    serverVersion === start.serverVersion &&
    privateServerVersion === start.privateServerVersion;
  if (isUnchanged) return 'unchanged';
  return pages ? takeInPages(pass, start, pages) : takeInWhole(pass, start, pulled);
}

async function takeInPages(pass: SyncPass, start: StoreData, pulled: DeltaPullPage): Promise<boolean> {
  const { get, set } = pass.store;
  const present = get();
  const { sharedDeltas, privateDeltas, sharedCursor, privateCursor } = pulled;
  const { scopeChanged, resetRequired } = pulled;
  const former = start.deltaMeta;
  const hasNews =
    scopeChanged ||
    resetRequired ||
    pulled.hasChanges ||
    pulled.hasPrivateChanges ||
    sharedDeltas.length + privateDeltas.length > 0 ||
    sharedCursor !== former.sharedCursor ||
    privateCursor !== former.privateCursor;
  if (!hasNews && present.outbox.length === 0) {
    set({ ...serverPositionOf(pulled), lastSyncedMs: Date.now(), ...SYNCED });
    // That an account is empty has to be known at the next start as well, which may be without a network.
    if (present.lastSyncedMs === null)
      await pass.inSession(pass.store.persistLatestStateSerialized(pass.epoch, pass.userId));
    return false;
  }

  const split = splitForUser(present, familyAgreedOn(start, present));
  const applied = applyDeltaEntitiesToSplit(
    split.sharedSnapshot,
    split.privateVault,
    sharedDeltas,
    privateDeltas,
    present.deltaMeta,
    {
      // From the beginning everything comes: what does not is not the server's.
      resetShared: scopeChanged || resetRequired || (former.sharedCursor === 0 && hasMember(sharedDeltas)),
      resetPrivate: former.privateCursor === 0 && privateDeltas.length > 0,
      nextSharedCursor: sharedCursor,
      nextPrivateCursor: privateCursor,
    },
  );
  const tombstonedByType = scopeChanged
    ? findDeletedOfOwn(present, split.privateVault, privateDeltas)
    : applied.tombstonedByType;
  if (scopeChanged && !present.syncScopeId?.startsWith('solo:')) {
    // It may have been shown instead, and still be with the family that he was in: back there, he has not deleted it.
    for (const id of tombstonedByType.get('medication') ?? [])
      delete applied.deltaMeta.entityVersions[deltaEntityKey('private', 'medication', id)];
  }
  return takeIn(pass, {
    ...withStockShown(applied),
    ...serverPositionOf(pulled),
    tombstonedByType,
    isOtherFamily: scopeChanged,
  });
}

/**
 * What another family has deleted once may be what the user brings along, so only his vault tells what he has deleted
 * elsewhere. Where he was among others not even that does for what he has shown them: it stayed when he was removed.
 */
function findDeletedOfOwn(
  { syncScopeId, deltaMeta }: StoreData,
  { medications, cabinetMedicines }: PrivateVault,
  privateDeltas: DeltaPullPage['privateDeltas'],
): TombstonesByType {
  const hiddenIds = new Set([...medications, ...cabinetMedicines].map(({ id }) => id));
  const isSure = ({ entityId }: DeltaEntity) => syncScopeId?.startsWith('solo:') || hiddenIds.has(entityId);
  return unheardPrivateTombstones(privateDeltas.filter(isSure), deltaMeta);
}

/**
 * Gives what all pages brought together, or null when the server knows none. Part of them would not do: a push in between
 * would take what is yet to come for deleted, and a person's own courses with it.
 */
async function fetchPages(
  { store, accessToken, inSession }: SyncPass,
  start: StoreData,
): Promise<DeltaPullPage | null> {
  let pulled: DeltaPullPage = {
    ...serverPositionOf(start),
    sharedCursor: start.deltaMeta.sharedCursor,
    privateCursor: start.deltaMeta.privateCursor,
    sharedDeltas: [],
    privateDeltas: [],
    hasMore: true,
    scopeChanged: false,
    resetRequired: false,
    hasChanges: false,
    hasPrivateChanges: false,
  };
  for (let count = 0; pulled.hasMore; count++) {
    const { sharedCursor, privateCursor, syncScopeId } = pulled;
    const request = store.server.pullSyncDelta(
      accessToken(),
      sharedCursor,
      privateCursor,
      syncScopeId ?? undefined,
      ENTITIES_PER_PAGE,
    );
    const answer = await inSession(request);
    if (!answer.ok) {
      if (count === 0 && answer.kind === 'server' && answer.status === 404) return null;
      throw failureOf(answer);
    }
    pulled = joinPages(pulled, readDeltaPullPage(answer.data, pulled));
  }
  return pulled;
}

function joinPages(former: DeltaPullPage, page: DeltaPullPage): DeltaPullPage {
  // In another family the count begins again.
  const formerSharedCursor = page.scopeChanged || page.resetRequired ? 0 : former.sharedCursor;
  const hasProgressed = page.sharedCursor > formerSharedCursor || page.privateCursor > former.privateCursor;
  return {
    ...page,
    sharedDeltas: [...former.sharedDeltas, ...page.sharedDeltas],
    privateDeltas: [...former.privateDeltas, ...page.privateDeltas],
    hasMore: page.hasMore && hasProgressed,
    scopeChanged: former.scopeChanged || page.scopeChanged,
    resetRequired: former.resetRequired || page.resetRequired,
    hasChanges: former.hasChanges || page.hasChanges,
    hasPrivateChanges: former.hasPrivateChanges || page.hasPrivateChanges,
  };
}

function hasMember(entities: DeltaPullPage['sharedDeltas']): boolean {
  return entities.some(({ entityType, deleted }) => entityType === 'family_member' && !deleted);
}

/** From a server that only exchanges whole families. */
async function fetchWhole(
  { store, accessToken, inSession }: SyncPass,
  start: StoreData,
): Promise<JsonObject> {
  const { serverVersion, privateServerVersion, syncScopeId } = start;
  const answer = await inSession(
    store.server.pullSync(accessToken(), serverVersion, privateServerVersion, syncScopeId ?? undefined),
  );
  if (!answer.ok) throw failureOf(answer);
  return readFields<JsonObject>(answer.data);
}

async function takeInWhole(pass: SyncPass, start: StoreData, pulled: object): Promise<boolean> {
  const { state, privateState, scopeChanged, hasChanges, hasPrivateChanges } = readFields<JsonObject>(pulled);
  const present = pass.store.get();
  const isOtherFamily = scopeChanged === true;
  const known = splitForUser(present, familyAgreedOn(start, present));
  const received = isOtherFamily || hasChanges === true ? decodeSnapshotFromWire(state) : null;
  const receivedVault = hasPrivateChanges === true ? decodePrivateVaultFromWire(privateState) : null;
  return takeIn(pass, {
    ...readServerPosition(pulled, present),
    sharedSnapshot: received ?? (isOtherFamily ? null : known.sharedSnapshot),
    privateVault: receivedVault ?? known.privateVault,
    // Where the server counts records after all, those of another family start from the beginning.
    deltaMeta: isOtherFamily ? createEmptyDeltaSyncMeta() : present.deltaMeta,
    isOtherFamily,
  });
}
