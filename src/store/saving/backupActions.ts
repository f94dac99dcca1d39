import { decodeSnapshotFromWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import { isUnbound, matchesUserId } from '@/domain/members/accountBinding';
import {
  findExplicitUserMember,
  type MemberIdentity,
  rebindSnapshotToCurrentUser,
  resolveCurrentUserMember,
} from '@/domain/members/memberIdentity';
import { holdsRecords } from '@/domain/records/emptySnapshot';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { settled } from '../inBackground';
import { extendSnapshotRollingSlots } from '../intakes/rollingSlots';
import { accountIdentityOf } from '../session/accountIdentity';
import type { StoreContext } from '../storeContext';
import { LOCAL_ACCOUNT_KEY, mutationOf, storeText } from '../storeHelpers';
import type { SettingsActions } from '../storeState';
import { catchUp, catchUpAfterWhile } from '../sync/sendUnsentChanges';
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
      // A family whose days cannot be planned would stop every later start of the app.
      return extendSnapshotRollingSlots(bound).snapshot;
    } catch {
      return null;
    }
  }

  /**
   * A restore would delete the others' records on every phone. The server knows best who is in the family: somebody
   * may have joined or left since this device last heard of it.
   */
  async function isSharedFamily(): Promise<boolean> {
    const { authMode, session } = get();
    if (authMode !== 'authenticated' || !session) return false;
    const overview = await server.getFamilyOverview(session.accessToken);
    if (overview.ok && overview.data.members) {
      return overview.data.members.some(({ userId }) => userId !== session.userId);
    }
    const { snapshot, syncScopeId } = get();
    const hasOtherAccount = snapshot.members.some(
      (member) => !member.isArchived && !isUnbound(member) && !matchesUserId(member, session.userId),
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
      if (await isSharedFamily()) return 'sharedFamily';
      // Right after signing in the family that it would replace is still on its way.
      if (get().authMode === 'authenticated') await catchUpAfterWhile(get);
      const { authMode, lastSyncedMs, snapshot } = get();
      const isUnknown = authMode === 'authenticated' && lastSyncedMs === null;
      return isUnknown || holdsRecords(snapshot) ? 'replacesRecords' : 'replacesNothing';
    },

    async importLocalJson(text) {
      const epoch = currentSessionEpoch();
      const restored = readBackup(text);
      if (!restored) return false;
      const isRefused = await isSharedFamily();
      // Merged in only afterwards, the members of the user's other devices could be taken for those of the backup.
      if (!isRefused && get().authMode === 'authenticated') await catchUp(get);
      if (epoch !== currentSessionEpoch()) return false;

      const { snapshot: former, outbox, showToast } = get();
      if (isRefused) {
        showToast(storeText('care.restoreInSharedFamily'));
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
