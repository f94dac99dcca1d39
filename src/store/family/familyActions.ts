import type { FamilyOverview } from '@/data/server/types';
import { reconcileFamilySnapshotWithCloudMembers } from '@/domain/members/memberIdentity';
import { resolveFamilySettings } from '@/domain/records/settings';
import { DEFAULT_TODAY_FOCUS } from '@/domain/records/todayFocus';
import { mergeDualSyncSnapshots } from '@/domain/records/vaultSplit';
import { inBackground, settled } from '../inBackground';
import { accountIdentityOf } from '../session/accountIdentity';
import type { StoreContext } from '../storeContext';
import {
  accessTokenOf,
  familyRemindersOf,
  isStoreViewerOrganizer,
  mutationOf,
  resolveStoreViewer,
  storeText,
  todayFocusPrefKey,
} from '../storeHelpers';
import type { FamilyActions } from '../storeState';
import { catchUp } from '../sync/sendUnsentChanges';
import { splitForUser } from '../sync/syncFamily';
import { isScopeOf } from './familyScope';
import { createFamilyTransitions } from './familyTransitions';
import { createMemberActions, memberUpsert } from './memberActions';

const LONGEST_SPACE_NAME = 80;

export function createFamilyActions(store: StoreContext): FamilyActions {
  const { get, set, server, secureStorage, persistAndQueue, currentSessionEpoch } = store;

  const reconcile = (overview: FamilyOverview) =>
    reconcileFamilySnapshotWithCloudMembers(get().snapshot, overview, accountIdentityOf(get()));

  return {
    ...createMemberActions(store),
    ...createFamilyTransitions(store),

    async renameSpace(text) {
      const name = text.trim().slice(0, LONGEST_SPACE_NAME);
      if (!name) return { ok: false, error: storeText('main.enterSpaceName') };
      if (!isStoreViewerOrganizer(get())) return { ok: false, error: storeText('main.onlyOrganizerRename') };

      const accessToken = accessTokenOf(get());
      if (accessToken) {
        const epoch = currentSessionEpoch();
        const answer = await server.renameFamily(accessToken, name);
        if (epoch !== currentSessionEpoch()) return { ok: false };
        // Without an answer the name waits in the outbox; only the server's "no" counts.
        if (!answer.ok && answer.kind === 'server' && answer.status === 403) {
          return { ok: false, error: answer.message || storeText('main.onlyOrganizerRename') };
        }
      }

      const mutation = mutationOf('settings', 'space_name', 'UPDATE', { spaceName: name });
      const isCurrent = await persistAndQueue({ ...get().snapshot, spaceName: name }, mutation);
      if (isCurrent) get().showToast(storeText('main.spaceRenamed', { name }));
      return { ok: isCurrent };
    },

    async updateFamilySettings(patch) {
      const { snapshot, showToast } = get();
      if (!isStoreViewerOrganizer(get())) {
        showToast(storeText('main.onlyOrganizerSettings'));
        return false;
      }
      const familySettings = {
        ...resolveFamilySettings(snapshot.familySettings),
        ...patch,
        updatedAtEpochMs: Date.now(),
      };
      const mutation = mutationOf('settings', 'family_settings', 'UPDATE', patch);
      return persistAndQueue({ ...snapshot, familySettings }, mutation);
    },

    async reconcileCloudFamilyMembers(overview) {
      const epoch = currentSessionEpoch();
      const { authMode, session, syncScopeId: formerScopeId, lastSyncedMs } = get();
      if (authMode !== 'authenticated' || !session) return false;
      set({ familyReminders: familyRemindersOf(overview) });

      // The list does not say which member a guest is: his own device does, so its word is fetched first. A device that
      // has never pulled does so before it sends anything.
      if (lastSyncedMs !== null && reconcile(overview).changedMemberIds.length > 0) {
        await catchUp(get);
        const { syncScopeId } = get();
        const isOtherFamily = syncScopeId !== formerScopeId && !isScopeOf(overview, syncScopeId);
        if (epoch !== currentSessionEpoch() || isOtherFamily) return false;
      }

      const reconciled = reconcile(overview);
      if (!reconciled.changed) return false;

      const upserts = reconciled.changedMemberIds.map(memberUpsert);
      const formerMember = resolveStoreViewer(get());
      const member = reconciled.resolvedCurrentMember;
      const isOtherMember = formerMember && member && formerMember.id !== member.id;
      // His private records go with him: as another member's they would be deleted from his vault.
      const snapshot = isOtherMember
        ? mergeDualSyncSnapshots(reconciled.snapshot, splitForUser(get()).privateVault, member)
        : reconciled.snapshot;
      set(({ outbox }) => ({
        snapshot,
        outbox: [...outbox, ...upserts],
        ...(isOtherMember && {
          todayFocus: DEFAULT_TODAY_FOCUS,
          todayQuickFilter: 'FOCUS',
          selectedMemberFilterId: null,
        }),
      }));

      const isCurrent = await store.persistLatestStateSerialized(epoch, session.userId);
      if (!isCurrent) return false;
      if (isOtherMember) {
        const key = todayFocusPrefKey(session.userId);
        await settled(() => secureStorage.savePreference(key, JSON.stringify(DEFAULT_TODAY_FOCUS)));
        if (epoch !== currentSessionEpoch()) return false;
      }
      store.syncLocalAlarmsForState(get().snapshot);
      if (upserts.length > 0) inBackground(() => get().syncNow());
      return true;
    },
  };
}
