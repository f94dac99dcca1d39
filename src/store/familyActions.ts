import { computeDefaultTodayFocus } from '@/domain/access';
import { reconcileFamilySnapshotWithCloudMembers, resolveCurrentUserMember } from '@/domain/memberIdentity';
import { resolveFamilySettings } from '@/domain/records/settings';
import { accountIdentityOf } from './accountIdentity';
import { createFamilyTransitions } from './familyTransitions';
import { inBackground, settled } from './inBackground';
import { createMemberActions } from './memberActions';
import { createOutboxMutation } from './persistenceQueue';
import type { StoreContext } from './storeContext';
import {
  accessTokenOf,
  familyRemindersOf,
  isStoreViewerOrganizer,
  mutationOf,
  storeText,
  todayFocusPrefKey,
} from './storeHelpers';
import type { FamilyActions } from './storeState';

const LONGEST_SPACE_NAME = 80;

export function createFamilyActions(store: StoreContext): FamilyActions {
  const { get, set, server, secureStorage, persistAndQueue, currentSessionEpoch } = store;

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
      const { authMode, session, snapshot } = get();
      if (authMode !== 'authenticated' || !session) return false;
      set({ familyReminders: familyRemindersOf(overview) });

      const identity = accountIdentityOf(get());
      const formerMember = resolveCurrentUserMember(snapshot.members, identity);
      const reconciled = reconcileFamilySnapshotWithCloudMembers(snapshot, overview, identity);
      if (!reconciled.changed) return false;

      const upserts = reconciled.changedMemberIds.map((memberId) =>
        createOutboxMutation(mutationOf('family_member', memberId, 'UPSERT', { memberId })),
      );
      const member = reconciled.resolvedCurrentMember;
      const isOtherMember = formerMember && member && formerMember.id !== member.id;
      const todayFocus = isOtherMember
        ? computeDefaultTodayFocus(member, reconciled.snapshot.members)
        : get().todayFocus;
      set(({ outbox }) => ({
        snapshot: reconciled.snapshot,
        outbox: [...outbox, ...upserts],
        todayFocus,
        ...(isOtherMember && { todayQuickFilter: 'FOCUS', selectedMemberFilterId: null }),
      }));

      const isCurrent = await store.persistLatestStateSerialized(epoch, session.userId);
      if (!isCurrent) return false;
      if (isOtherMember) {
        const key = todayFocusPrefKey(session.userId);
        await settled(() => secureStorage.savePreference(key, JSON.stringify(todayFocus)));
        if (epoch !== currentSessionEpoch()) return false;
      }
      store.syncLocalAlarmsForState(get().snapshot);
      if (upserts.length > 0) inBackground(() => get().syncNow());
      return true;
    },
  };
}
