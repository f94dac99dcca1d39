import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import { drawingOn } from '@/domain/cabinet/stockUnit';
import { mergeAchievementUnlockMaps } from '@/domain/members/achievements';
import { withMembersOf } from '@/domain/members/oneMemberPerAccount';
import { changeRecord } from '@/domain/records/change';
import type { Course } from '@/domain/records/course';
import { resolveFamilySettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { TombstonesByType } from '../applyEntities';
import { mergeCabinet } from './cabinet';
import { mergeSlots } from './intakeSlots';
import { mergeMembers } from './members';
import { type PendingEdits, type PendingMutation, readPendingEdits } from './pendingEdits';
import { mergeByUpdatedAt, mergeRecords } from './records';

/**
 * Joins what this device shows with what the server holds. Changes that the server has not seen win; for the
 * rest the server does, except over a record that was changed here later, and over an intake that it does not
 * know as taken. What belongs to the device, such as its language and reminders, stays as it is here.
 *
 * `server` must not contain the pending changes: units of an intake that both sides know are not deducted again.
 */
export function mergeAppSnapshots(
  shown: AppSnapshot,
  server: AppSnapshot,
  pendingMutations: readonly PendingMutation[],
  tombstones?: TombstonesByType,
): AppSnapshot {
  const local = withMembersOf(shown, server);
  const edits = readPendingEdits(pendingMutations, tombstones);
  const medications = mergeCourses(local.medications, server.medications, edits);
  const { slots, stockChanges } = mergeSlots(
    local.intakeSlots,
    server.intakeSlots,
    [...local.medications, ...medications].map((course) =>
      drawingOn(course, findLinkedCabinetMedicine(local.cabinetMedicines, course)),
    ),
    edits,
  );
  return {
    schemaVersion: 3,
    language: local.language,
    themeMode: local.themeMode,
    memberNameDisplayMode: local.memberNameDisplayMode,
    reminderSettings: local.reminderSettings,
    calendarSettings: local.calendarSettings,
    lastActiveDateIso: (server.lastActiveDateIso > local.lastActiveDateIso ? server : local)
      .lastActiveDateIso,
    spaceName: edits.isPending('settings', 'space_name')
      ? local.spaceName
      : server.spaceName || local.spaceName,
    familySettings: mergeFamilySettings(local, server, edits),
    achievementUnlocks: mergeAchievementUnlockMaps(local.achievementUnlocks, server.achievementUnlocks),
    members: mergeMembers(local.members, server.members, edits),
    cabinetMedicines: mergeCabinet(local.cabinetMedicines, server.cabinetMedicines, stockChanges, edits),
    medications,
    intakeSlots: slots,
    shoppingItems: mergeRecords(local.shoppingItems, server.shoppingItems, 'shopping_item', edits),
    careEvents: mergeByUpdatedAt(local.careEvents, server.careEvents, 'care_event', edits),
    weightRecords: mergeByUpdatedAt(local.weightRecords, server.weightRecords, 'weight_record', edits),
  };
}

/** A course that was hidden or shown meanwhile stays so, unless the edit made here is about just that. */
function mergeCourses(local: readonly Course[], server: readonly Course[], edits: PendingEdits): Course[] {
  return mergeRecords(local, server, 'medication', edits, (ours, theirs) => {
    if (!edits.isPending('medication', ours.id)) return theirs;
    const followsMove = edits.hasTombstone('medication', ours.id) && !edits.isPrivacyChosen(ours.id);
    return followsMove ? changeRecord(ours, { visibility: theirs.visibility }) : ours;
  });
}

function mergeFamilySettings(local: AppSnapshot, server: AppSnapshot, edits: PendingEdits) {
  const ours = resolveFamilySettings(local.familySettings);
  const theirs = resolveFamilySettings(server.familySettings);
  const isLater = (ours.updatedAtEpochMs ?? 0) > (theirs.updatedAtEpochMs ?? 0);
  return isLater || edits.isPending('settings', 'family_settings') ? ours : theirs;
}
