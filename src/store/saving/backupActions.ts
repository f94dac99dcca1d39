import { decodeSnapshotFromWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import { isUnbound, matchesUserId } from '@/domain/members/accountBinding';
import {
  findExplicitUserMember,
  type MemberIdentity,
  rebindSnapshotToCurrentUser,
  resolveCurrentUserMember,
} from '@/domain/members/memberIdentity';
import { changeEach, changeRecord } from '@/domain/records/change';
import { holdsRecords } from '@/domain/records/emptySnapshot';
import type { ReminderSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { settled } from '../inBackground';
import { extendSnapshotRollingSlots } from '../intakes/rollingSlots';
import { accountIdentityOf } from '../session/accountIdentity';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, isFamilyToCome, LOCAL_ACCOUNT_KEY, mutationOf, storeText } from '../storeHelpers';
import type { SettingsActions } from '../storeState';
import { catchUp } from '../sync/sendUnsentChanges';
import { completeRestoredFamily } from './restoredFamily';

export function createBackupActions({
  get,
  set,
  server,
  storage,
  persistAndQueue,
  currentSessionEpoch,
}: StoreContext): Pick<
  SettingsActions,
  'exportLocalJson' | 'readFormerFamily' | 'previewRestore' | 'importLocalJson'
> {
  /** Gives null for a text that is no backup. */
  function readBackup(text: string): AppSnapshot | null {
    try {
      // An editor may have put its mark before the first character, which counts as a blank.
      const decoded = decodeSnapshotFromWire(JSON.parse(text.trim()));
      if (!decoded) return null;
      const family = completeRestoredFamily(decoded);
      const bound =
        get().authMode === 'authenticated' ? asFamilyOf(accountIdentityOf(get()), family) : family;
      // The backup of a guest becomes a family of his own, which nobody else could lead.
      const members = changeEach(bound.members, (member) =>
        member.isCurrentUser ? changeRecord(member, { role: 'ORGANIZER' }) : member,
      );
      const reminderSettings = goingOnToRing(get().snapshot.reminderSettings, bound.reminderSettings);
      // A family whose days cannot be planned would stop every later start of the app.
      return extendSnapshotRollingSlots({ ...bound, members, reminderSettings }).snapshot;
    } catch {
      return null;
    }
  }

  /**
   * A restore takes the place of what the account holds, on every device. While this one has never had the account's
   * family, nobody can tell what that would be.
   */
  async function findObstacle(): Promise<'sharedFamily' | 'unheard' | null> {
    if (get().authMode !== 'authenticated') return null;
    await catchUp(get);
    if (isFamilyToCome(get())) return 'unheard';
    return (await isSharedFamily()) ? 'sharedFamily' : null;
  }

  /** The server knows best who is in the family: somebody may have joined or left since this device last heard of it. */
  async function isSharedFamily(): Promise<boolean> {
    const { session, snapshot, syncScopeId } = get();
    const userId = session?.userId ?? '';
    const overview = await server.getFamilyOverview(accessTokenOf(get()) ?? '');
    if (overview.ok) return overview.data.members.some((member) => member.userId !== userId);
    const hasOtherAccount = snapshot.members.some(
      (member) => !member.isArchived && !isUnbound(member) && !matchesUserId(member, userId),
    );
    return hasOtherAccount || Boolean(syncScopeId?.startsWith('group:'));
  }

  return {
    exportLocalJson: (family = get().snapshot) => JSON.stringify(encodeSnapshotForWire(family), null, 2),

    async readFormerFamily() {
      if (get().authMode !== 'authenticated') return null;
      const stored =
        (await storage.loadAccountState(LOCAL_ACCOUNT_KEY)) ?? (await storage.tryImportLegacyDb());
      return stored && holdsRecords(stored.snapshot) ? stored.snapshot : null;
    },

    async previewRestore(text) {
      if (!readBackup(text)) return 'noBackup';
      const obstacle = await findObstacle();
      return obstacle ?? (holdsRecords(get().snapshot) ? 'replacesRecords' : 'replacesNothing');
    },

    async importLocalJson(text) {
      const epoch = currentSessionEpoch();
      const restored = readBackup(text);
      if (!restored) return false;
      const obstacle = await findObstacle();
      if (epoch !== currentSessionEpoch()) return false;

      const { snapshot: former, outbox, syncError, showToast } = get();
      if (obstacle) {
        const isShared = obstacle === 'sharedFamily';
        showToast(
          isShared
            ? storeText('care.restoreInSharedFamily')
            : (syncError ?? storeText('main.syncErrorFallback')),
        );
        return false;
      }

      try {
        const isCurrent = await persistAndQueue(restored, mutationOf('settings', 'import_restore', 'UPSERT'));
        if (!isCurrent) return false;
      } catch {
        // The user is told that nothing was restored, so the family he had must still be there.
        if (get().snapshot === restored) set({ snapshot: former, outbox });
        return false;
      }

      get().setSelectedMemberFilter(null);
      get().ensureSlotsForDate(get().selectedDateIso);
      if (restored.language !== former.language) await settled(() => get().setLanguage(restored.language));
      showToast(storeText('care.backupRestored'));
      return true;
    },
  };
}

/** A backup may come from a phone that was silenced, which must not silence this one. */
function goingOnToRing(present: ReminderSettings, restored: ReminderSettings): ReminderSettings {
  const { enabled, sound, systemSoundUri, systemSoundTitle } = present;
  return changeRecord(restored, {
    enabled: restored.enabled || enabled,
    ...(restored.sound === 'SILENT' && { sound, systemSoundUri, systemSoundTitle }),
  });
}

/**
 * A backup may come from an account that the user had before, or has on another server. Where it does not know the
 * present one, he is the member with his address, or else who made it: as a stranger he could not mark his own doses.
 */
function asFamilyOf(identity: MemberIdentity, family: AppSnapshot): AppSnapshot {
  const { userId, email } = identity;
  const isKnown = findExplicitUserMember(family.members, identity) !== undefined;
  const former = isKnown ? undefined : resolveCurrentUserMember(family.members, { email });
  const members = family.members.map((member) =>
    userId && member === former && !isUnbound(member) ? { ...member, accountUserId: userId } : member,
  );
  return rebindSnapshotToCurrentUser({ ...family, members }, identity);
}
