import type { AppLanguage } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import type { AuthSession } from '@/data/session/types';
import { isSyntheticAccountEmail, rebindSnapshotToCurrentUser } from '@/domain/members/memberIdentity';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { inBackground, settled } from '../inBackground';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, LOCAL_ACCOUNT_KEY, loadLocalTodayFocus } from '../storeHelpers';
import type { SessionActions } from '../storeState';
import { loadAccount } from './loadedAccount';

export function createSignIn(
  store: StoreContext,
): Pick<SessionActions, 'setAuthenticatedSession' | 'continueLocally'> {
  const { get, set, storage, secureStorage, server, currentSessionEpoch } = store;

  return {
    async setAuthenticatedSession(session) {
      const epoch = store.bumpSyncSessionEpoch();
      const isOver = () => epoch !== currentSessionEpoch();
      store.forgetFormerSession();
      await secureStorage.saveSession(session);
      // What was changed until now belongs to the former account and is saved there.
      store.retryFailedSave();
      await store.diskQueueSettled();

      const { stored, data, plannedOn } = await loadAccount(storage, store, session.userId);
      const { language } = get().snapshot;
      const base = stored ? { ...stored.snapshot, language } : newFamilyOf(session, language);
      const snapshot = rebindSnapshotToCurrentUser(base, session);
      const todayFocus = await loadLocalTodayFocus(secureStorage, session.userId);
      if (isOver()) return;
      store.memory.plannedOn = plannedOn;
      set({
        ...data,
        initialized: true,
        authMode: 'authenticated',
        session,
        snapshot,
        todayFocus,
        syncStatus: 'idle',
        syncError: null,
        // Somebody else may have been signed in until now.
        me: null,
        selectedMemberFilterId: null,
        notificationLog: [],
        notificationReadIds: [],
        familyReminders: [],
      });

      await settled(() => get().refreshProfileMe());
      if (isOver()) return;
      await settled(() => get().syncNow());
      if (isOver()) return;
      await settled(() => get().ensureRollingSlotsAndAlarms());
      if (isOver()) return;
      inBackground(() => get().refreshStorageSecurityStatus());
      inBackground(() => get().refreshNotificationInbox());
      const accessToken = accessTokenOf(get());
      if (accessToken) inBackground(() => server.updateUserLocale(accessToken, getActiveLocale()));
      inBackground(() => get().registerDevicePushToken());
    },

    async continueLocally(memberName, spaceName) {
      // Loading the family again could lose what is not saved yet.
      if (get().authMode !== 'local-only') {
        const epoch = currentSessionEpoch();
        const stored = await storage.loadAccountState(LOCAL_ACCOUNT_KEY);
        const { language } = get().snapshot;
        const snapshot = stored
          ? { ...stored.snapshot, language }
          : createEmptySnapshot(memberName, spaceName, undefined, language);
        await storage.saveAccountState(LOCAL_ACCOUNT_KEY, { snapshot, serverVersion: 0, lastSyncedMs: null });
        if (epoch !== currentSessionEpoch()) return;
        set({ initialized: true, authMode: 'local-only', session: null, snapshot, syncStatus: 'idle' });
      }
      await settled(() => get().ensureRollingSlotsAndAlarms());
      inBackground(() => get().refreshNotificationInbox());
    },
  };
}

/** The family of an account that has no data on this device yet. */
export function newFamilyOf(session: AuthSession, language: AppLanguage): AppSnapshot {
  return createEmptySnapshot(nameOf(session), undefined, session, language);
}

function nameOf({ displayName, email }: AuthSession): string {
  const mailbox = isSyntheticAccountEmail(email) ? '' : email.split('@')[0];
  return displayName || mailbox || tCore('defaults.organizer');
}
