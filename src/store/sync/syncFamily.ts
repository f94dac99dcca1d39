import type { TombstonesByType } from '@/data/sync/applyEntities';
import { showStockOf } from '@/data/sync/courseStock';
import { truerOf } from '@/data/sync/merge/intakeSlots';
import { mergeAppSnapshots } from '@/data/sync/merge/mergeAppSnapshots';
import {
  backfillCourseCabinetLinks,
  findCabinetIdsNeedingConsumerSync,
  reconcileCabinetActiveConsumers,
} from '@/domain/cabinet/links';
import { withPrivateShoppingOf } from '@/domain/cabinet/privateShopping';
import { isUnbound } from '@/domain/members/accountBinding';
import { mergeAchievementUnlockMaps } from '@/domain/members/achievements';
import {
  type MemberIdentity,
  rebindSnapshotToCurrentUser,
  resolveCurrentUserMember,
} from '@/domain/members/memberIdentity';
import { withOwnAccountKept } from '@/domain/members/oneMemberPerAccount';
import type { IntakeSlot } from '@/domain/records/course';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { mergeDualSyncSnapshots, splitSnapshotForDualSync } from '@/domain/records/vaultSplit';
import { extendSnapshotRollingSlots } from '../intakes/rollingSlots';
import { withoutOutdatedSlots } from '../intakes/surplusSlots';
import { accountIdentityOf, ownMemberIdOf } from '../session/accountIdentity';
import type { StoreData } from '../storeState';

/* From the family as the app shows it to the two halves that travel, and back. */

export interface RebuiltFamily {
  snapshot: AppSnapshot;
  /** Medicines whose entries of the user's own courses the server has otherwise. */
  cabinetIdsToSync: string[];
}

interface Halves {
  shared: AppSnapshot;
  vault: PrivateVault;
}

export function splitForUser(state: StoreData, snapshot: AppSnapshot = state.snapshot) {
  const member = resolveCurrentUserMember(snapshot.members, accountIdentityOf(state));
  return splitSnapshotForDualSync(snapshot, member);
}

/**
 * Joins the halves that came from the server to the family of this device's user. Intakes whose course is gone go
 * with it.
 */
export function rebuildFamily(
  state: StoreData,
  receivedFamily: AppSnapshot,
  receivedVault: PrivateVault,
): RebuiltFamily {
  const { shared, vault } = withoutStrayIntakes(
    withTruerIntakes({ shared: receivedFamily, vault: receivedVault }),
  );
  const identity = accountIdentityOf(state);
  const bound = rebindSnapshotToCurrentUser(
    withOwnAccountKept(shared, ownMemberIdOf(state), identity.userId),
    identity,
  );
  const member = resolveCurrentUserMember(bound.members, identity);
  const joined = withPrivateShoppingOf(state.snapshot, mergeDualSyncSnapshots(bound, vault, member));
  const linked = backfillCourseCabinetLinks(joined.medications, joined.cabinetMedicines);
  const medications = showStockOf(linked.medications, joined.cabinetMedicines);
  const cabinetMedicines = reconcileCabinetActiveConsumers(joined.cabinetMedicines, medications, member?.id);
  return {
    snapshot: {
      ...joined,
      medications,
      cabinetMedicines,
      // A new device looks and rings as the user's others do, but speaks its own language.
      ...(state.lastSyncedMs === null
        ? { language: state.snapshot.language }
        : ownSettingsOf(state.snapshot)),
      achievementUnlocks: mergeAchievementUnlockMaps(
        state.snapshot.achievementUnlocks,
        joined.achievementUnlocks,
      ),
    },
    cabinetIdsToSync: findCabinetIdsNeedingConsumerSync(bound.cabinetMedicines, cabinetMedicines, member?.id),
  };
}

/** No family changes how the device speaks, looks and rings. */
export function ownSettingsOf(snapshot: AppSnapshot) {
  const { language, themeMode, memberNameDisplayMode, reminderSettings, calendarSettings } = snapshot;
  return { language, themeMode, memberNameDisplayMode, reminderSettings, calendarSettings };
}

/**
 * A device that did not know yet that a course was hidden or shown has marked its intake in the other half. Of
 * the two copies the vault's is kept, so it has to be the true one.
 */
function withTruerIntakes({ shared, vault }: Halves): Halves {
  if (vault.intakeSlots.length === 0) return { shared, vault };
  const sharedById = new Map(shared.intakeSlots.map((slot) => [slot.id, slot]));
  const intakeSlots = vault.intakeSlots.map((slot) => truerOf(slot, sharedById.get(slot.id) ?? slot));
  return { shared, vault: { ...vault, intakeSlots } };
}

/**
 * A course may be deleted or hidden elsewhere while this device has planned intakes of it that nobody else
 * knows. Without the course they would be sent to the family, private ones included: only their course makes
 * them so. What was taken or skipped of a shared course stays as history.
 */
function withoutStrayIntakes({ shared, vault }: Halves): Halves {
  const courseIds = new Set([...shared.medications, ...vault.medications].map(({ id }) => id));
  const hasCourse = ({ medicationId }: IntakeSlot) => courseIds.has(medicationId);
  const isHistory = ({ status }: IntakeSlot) => status === 'TAKEN' || status === 'MISSED';
  return {
    shared: {
      ...shared,
      intakeSlots: shared.intakeSlots.filter((slot) => hasCourse(slot) || isHistory(slot)),
    },
    vault: { ...vault, intakeSlots: vault.intakeSlots.filter(hasCourse) },
  };
}

/** Gives what the store shows once `received` is there: with the changes that the server has not seen, and planned anew. */
export function withPendingChanges(
  state: StoreData,
  received: AppSnapshot,
  pending: readonly OutboxMutation[],
  tombstones?: TombstonesByType,
): AppSnapshot {
  if (pending.length === 0) return plannedAnew(received);
  const merged = mergeAppSnapshots(state.snapshot, received, pending, tombstones);
  const identity = accountIdentityOf(state);
  const bound = withVaultOfUser(rebindSnapshotToCurrentUser(merged, identity), received, identity);
  const medications = showStockOf(bound.medications, bound.cabinetMedicines);
  return plannedAnew({ ...bound, medications });
}

/** Where a change binds the user to another member than the server knew him as, his vault follows him. */
function withVaultOfUser(bound: AppSnapshot, received: AppSnapshot, identity: MemberIdentity): AppSnapshot {
  const formerId = resolveCurrentUserMember(received.members, identity)?.id;
  const member = resolveCurrentUserMember(bound.members, identity);
  const former = bound.members.find((other) => other.id === formerId && other !== member && isUnbound(other));
  return former
    ? mergeDualSyncSnapshots(bound, splitSnapshotForDualSync(bound, former).privateVault, member)
    : bound;
}

function plannedAnew(snapshot: AppSnapshot): AppSnapshot {
  return withoutOutdatedSlots(extendSnapshotRollingSlots(snapshot).snapshot);
}
