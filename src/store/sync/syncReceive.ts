import type { TombstonesByType } from '@/data/sync/applyEntities';
import { hasLeftovers } from '@/data/sync/deltaMeta';
import type { ServerPosition } from '@/data/sync/deltaProtocol';
import type { DeltaSyncMeta } from '@/data/sync/types';
import { findMemberOfAccount } from '@/domain/members/accountBinding';
import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import { findChangedBindings } from '@/domain/members/oneMemberPerAccount';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { newFamilyOf } from '../family/familyTransitions';
import { memberUpsert, withMember } from '../family/memberActions';
import { createOutboxMutation } from '../saving/persistenceQueue';
import { accountIdentityOf } from '../session/accountIdentity';
import type { StoreContext } from '../storeContext';
import { mutationOf } from '../storeHelpers';
import type { StoreData } from '../storeState';
import { askWhomInvited } from './acceptedInvite';
import { movedInto, withOwnProfile } from './movedInto';
import { rebuildFamily, splitForUser, withPendingChanges } from './syncFamily';
import { agree, type SyncPass, serverPositionOf } from './syncPass';

export interface ReceivedFamily extends ServerPosition {
  /** Null when the server holds none. */
  sharedSnapshot: AppSnapshot | null;
  privateVault: PrivateVault;
  deltaMeta: DeltaSyncMeta;
  tombstonedByType?: TombstonesByType;
  /** The user is in another family now, with what is his own. */
  isOtherFamily: boolean;
}

/**
 * Gives the family over which a pull lays what arrived: that of the pull's start when something was changed
 * since. The server's records must not meet half of a change, such as an intake without its units; the changes
 * are merged in afterwards, whole.
 */
export function familyAgreedOn(start: StoreData, present: StoreData): AppSnapshot {
  const isChangedMeanwhile = start.outbox.length === 0 && present.outbox.length > 0;
  return isChangedMeanwhile ? start.snapshot : present.snapshot;
}

/** Ends a pull. Gives whether changes wait to be sent by another pass. */
export async function takeIn(pass: SyncPass, received: ReceivedFamily): Promise<boolean> {
  const { store, userId } = pass;
  const mayBeElsewhere = received.isOtherFamily || !store.get().syncScopeId;
  const binding = mayBeElsewhere ? await askWhomInvited(pass) : [];
  const state = store.get();
  const { serverVersion, deltaMeta, tombstonedByType } = received;
  const shared = received.sharedSnapshot?.members.length
    ? received.sharedSnapshot
    : newFamilyOf(accountIdentityOf(state), state.snapshot.language);
  // Who has never heard of his own family is not told that this is another one.
  const isOtherFamily = received.isOtherFamily || (!state.syncScopeId && isStranger(state, shared));
  const { snapshot, cabinetIdsToSync } = rebuildFamily(
    { ...state, outbox: [...state.outbox, ...binding] },
    shared,
    received.privateVault,
  );
  const present = isOtherFamily ? movedInto(snapshot, state) : state;
  // Who has joined without an answer about the family meets his member there only now.
  const isFirstMeeting = !isOtherFamily && state.lastSyncedMs === null;
  const { family, rows } = isFirstMeeting ? withOwnProfile(snapshot, state) : { family: snapshot, rows: [] };
  const pending = [...present.outbox, ...binding, ...rows];
  const merged = withPendingChanges(present, family, pending, tombstonedByType);
  // Who receives the family is in it. In its archive, where his former time with it may have left him, he would not be
  // reminded.
  const self = findMemberOfAccount(merged.members, userId);
  const isBack = self?.isArchived === true;
  const shown = isBack ? withMember(merged, { ...self, isArchived: false }) : merged;
  const changes =
    isOtherFamily || pending.length > 0
      ? pending
      : [
          ...findChangedBindings(shared.members, snapshot.members).map(memberUpsert),
          ...consumerSync(store, `${userId}:${serverVersion}`, cabinetIdsToSync),
          ...cleanUp(pass, shown, deltaMeta),
        ];
  const outbox = isBack ? [...changes, memberUpsert(self.id)] : changes;

  await agree(pass, {
    snapshot: shown,
    ...serverPositionOf(received),
    deltaMeta,
    outbox,
  });
  return outbox.length > 0;
}

function isStranger(state: StoreData, { members }: AppSnapshot): boolean {
  const self = resolveCurrentUserMember(members, accountIdentityOf(state));
  return self !== undefined && !members.includes(self);
}

/**
 * Hands the server back who draws on its medicines, where it has the user's own courses otherwise. The same
 * answer to the same state would go round in circles, so each is sent once.
 */
function consumerSync(
  { memory }: StoreContext,
  serverState: string,
  cabinetIds: readonly string[],
): OutboxMutation[] {
  const signature = `${serverState}:${cabinetIds.join(',')}`;
  if (cabinetIds.length === 0 || signature === memory.consumerSyncSignature) return [];
  memory.consumerSyncSignature = signature;
  return [
    createOutboxMutation(mutationOf('cabinet_medicine', cabinetIds[0], 'SYNC_CONSUMERS', { cabinetIds })),
  ];
}

/**
 * Asks for a push where the server holds what this device has dropped, or keeps in the other half: it
 * would go on ringing elsewhere, or stay in the family's sight. Once for each state of the server.
 */
export function cleanUp({ store }: SyncPass, snapshot: AppSnapshot, meta: DeltaSyncMeta): OutboxMutation[] {
  const signature = `${meta.sharedCursor}:${meta.privateCursor}`;
  if (meta.sharedCursor === 0 || signature === store.memory.cleanUpSignature) return [];
  const { sharedSnapshot, privateVault } = splitForUser(store.get(), snapshot);
  if (!hasLeftovers(sharedSnapshot, privateVault, meta)) return [];
  store.memory.cleanUpSignature = signature;
  return [createOutboxMutation(mutationOf('settings', 'leftovers', 'CLEAN_UP'))];
}
