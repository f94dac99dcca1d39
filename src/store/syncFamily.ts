import type { TombstonesByType } from '@/data/sync/applyEntities';
import { showStockOf } from '@/data/sync/courseStock';
import { mergeAppSnapshots } from '@/data/sync/merge/mergeAppSnapshots';
import { mergeAchievementUnlockMaps } from '@/domain/achievements';
import {
  backfillCourseCabinetLinks,
  findCabinetIdsNeedingConsumerSync,
  reconcileCabinetActiveConsumers,
} from '@/domain/cabinet/links';
import { rebindSnapshotToCurrentUser, resolveCurrentUserMember } from '@/domain/memberIdentity';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { mergeDualSyncSnapshots, splitSnapshotForDualSync } from '@/domain/vaultSplit';
import { accountIdentityOf } from './accountIdentity';
import { extendSnapshotRollingSlots } from './rollingSlots';
import type { StoreData } from './storeState';

/* From the family as the app shows it to the two halves that travel, and back. */

export interface RebuiltFamily {
  snapshot: AppSnapshot;
  /** Medicines whose entries of the user's own courses the server has otherwise. */
  cabinetIdsToSync: string[];
}

export function splitForUser(state: StoreData, snapshot: AppSnapshot = state.snapshot) {
  const member = resolveCurrentUserMember(snapshot.members, accountIdentityOf(state));
  return splitSnapshotForDualSync(snapshot, member);
}

/** Joins the halves that came from the server to the family of this device's user. */
export function rebuildFamily(state: StoreData, shared: AppSnapshot, vault: PrivateVault): RebuiltFamily {
  const identity = accountIdentityOf(state);
  const bound = rebindSnapshotToCurrentUser(shared, identity);
  const member = resolveCurrentUserMember(bound.members, identity);
  const joined = mergeDualSyncSnapshots(bound, vault, member);
  const { medications } = backfillCourseCabinetLinks(joined.medications, joined.cabinetMedicines);
  const cabinetMedicines = reconcileCabinetActiveConsumers(joined.cabinetMedicines, medications, member?.id);
  return {
    snapshot: {
      ...joined,
      medications,
      cabinetMedicines,
      // The app goes on speaking the language that it speaks.
      language: state.snapshot.language,
      achievementUnlocks: mergeAchievementUnlockMaps(
        state.snapshot.achievementUnlocks,
        joined.achievementUnlocks,
      ),
    },
    cabinetIdsToSync: findCabinetIdsNeedingConsumerSync(bound.cabinetMedicines, cabinetMedicines, member?.id),
  };
}

/** Gives what the store shows once `received` is there: with the changes that the server has not seen, and planned anew. */
export function withPendingChanges(
  state: StoreData,
  received: AppSnapshot,
  pending: readonly OutboxMutation[],
  tombstones?: TombstonesByType,
): AppSnapshot {
  if (pending.length === 0) return extendSnapshotRollingSlots(received).snapshot;
  const merged = mergeAppSnapshots(state.snapshot, received, pending, tombstones);
  const bound = rebindSnapshotToCurrentUser(merged, accountIdentityOf(state));
  const medications = showStockOf(bound.medications, bound.cabinetMedicines);
  return extendSnapshotRollingSlots({ ...bound, medications }).snapshot;
}
