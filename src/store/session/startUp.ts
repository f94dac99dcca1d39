import { detectDeviceLocale } from '@/core/deviceLocale';
import {
  type AppLanguage,
  DEVICE_LANGUAGE_PREF_KEY,
  type LocaleCode,
  localeToAppLanguage,
  normalizeToAppLanguage,
} from '@/core/languages';
import { getActiveLocale, syncI18nLocale } from '@/core/texts';
import { purgeTemporaryExportFiles } from '@/data/export/exportFiles';
import { isDataUnreadable } from '@/data/localDatabase/unreadableData';
import type { AuthSession } from '@/data/session/types';
import { extractFamilyInviteToken } from '@/domain/cabinet/codes';
import { mergeAchievementUnlockMaps } from '@/domain/members/achievements';
import { rebindSnapshotToCurrentUser, resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { inBackground, settled } from '../inBackground';
import { probePermissionsAhead } from '../reminders/permissionActions';
import { loadRemindersAgain } from '../reminders/remindersAgain';
import { afterDrawing } from '../saving/afterNextPaint';
import type { StoreContext } from '../storeContext';
import {
  accessTokenOf,
  LOCAL_ACCOUNT_KEY,
  loadLocalAchievementsMap,
  loadLocalTodayFocus,
  PENDING_INVITE_PREF_KEY,
} from '../storeHelpers';
import type { SessionActions } from '../storeState';
import { catchUp } from '../sync/sendUnsentChanges';
import { type LoadedAccount, loadAccount } from './loadedAccount';
import { newFamilyOf } from './signIn';

interface LanguageChoice {
  /** What the user chose on this device. */
  chosen: AppLanguage | null;
  /** That, or the device's language, until a family with a language of its own is loaded. */
  initial: AppLanguage;
}

/**
 * The start of the app: it finds out who uses it and in which language, and loads his family. What needs the
 * server follows in the background. A start that failed may be repeated.
 */
export function createStartUp(store: StoreContext): Pick<SessionActions, 'bootstrap' | 'beginAnew'> {
  const { get, set, storage, secureStorage, server, notifications, currentSessionEpoch } = store;
  let running: Promise<void> | null = null;
  let spoken: LocaleCode | null = null;

  async function start(): Promise<void> {
    const epoch = currentSessionEpoch();
    inBackground(purgeTemporaryExportFiles);
    // It takes longest, and is needed whoever uses the app. What fails here fails again below.
    storage.open().catch(() => {});
    const language = await readLanguageChoice();
    speak(language.initial);
    const storedInviteToken = await readStoredInvite();
    const session = await secureStorage.readSession();
    const knownPermissions = probePermissionsAhead(secureStorage);
    const { plannedOn, ...loaded } = session
      ? await loadSignedIn(session, language)
      : await loadLocal(language);
    // Somebody signed in by a link while this was loading.
    if (epoch !== currentSessionEpoch()) return;

    speak(loaded.snapshot.language);
    store.memory.plannedOn = plannedOn;
    set({
      ...loaded,
      ...(loaded.authMode !== 'unauthenticated' && knownPermissions(loaded.snapshot.reminderSettings)),
      initialized: true,
      // The link that opened the app may have arrived while this was loading.
      ...(loaded.authMode !== 'local-only' && {
        pendingInviteToken: get().pendingInviteToken ?? storedInviteToken,
      }),
    });
    inBackground(get().refreshStorageSecurityStatus);
    if (loaded.authMode === 'unauthenticated') return;
    // The family's day is seen before the coming week is looked after.
    await afterDrawing();
    if (epoch !== currentSessionEpoch()) return;
    // First: the new plan takes old reminders out of the tray, from which the inbox learns of them.
    inBackground(() => get().refreshNotificationInbox());
    const remindAgainAt = await loadRemindersAgain(store);
    if (epoch !== currentSessionEpoch()) return;
    set({ remindAgainAt: { ...remindAgainAt, ...get().remindAgainAt } });
    await settled(() => get().ensureRollingSlotsAndAlarms());
    inBackground(() => get().reconcileDerivedAchievements());
    if (loaded.authMode === 'local-only') return;
    inBackground(() => get().refreshPermissionsHealth());
    inBackground(() => catchUpWithServer(epoch));
  }

  async function loadLocal(language: LanguageChoice) {
    const loaded = await loadAccount(storage, store, LOCAL_ACCOUNT_KEY);
    const { stored, data, plannedOn } = loaded.stored ? loaded : await importPredecessor(loaded);
    if (!stored) {
      const snapshot = createEmptySnapshot(undefined, undefined, undefined, language.initial);
      return { authMode: 'unauthenticated', snapshot, drafts: data.drafts, plannedOn } as const;
    }
    return {
      ...data,
      plannedOn,
      authMode: 'local-only',
      snapshot: inOwnLanguage(stored.snapshot, language),
      todayFocus: await loadLocalTodayFocus(secureStorage, LOCAL_ACCOUNT_KEY),
    } as const;
  }

  async function loadSignedIn(session: AuthSession, language: LanguageChoice) {
    const { stored, data, plannedOn } = await loadAccount(storage, store, session.userId);
    const base = stored ? inOwnLanguage(stored.snapshot, language) : newFamilyOf(session, language.initial);
    const snapshot = rebindSnapshotToCurrentUser(base, session);
    const viewer = resolveCurrentUserMember(snapshot.members, session);
    const localUnlocks = await loadLocalAchievementsMap(secureStorage);
    return {
      ...data,
      plannedOn,
      authMode: 'authenticated',
      // The stored session has no picture: it would be too large for the secure store.
      session: { ...session, avatarBase64: session.avatarBase64 || viewer?.avatarBase64 || '' },
      snapshot: {
        ...snapshot,
        achievementUnlocks: mergeAchievementUnlockMaps(snapshot.achievementUnlocks, localUnlocks),
      },
      todayFocus: await loadLocalTodayFocus(secureStorage, session.userId),
    } as const;
  }

  /** The predecessor's file goes only once its family is saved. */
  async function importPredecessor(empty: LoadedAccount): Promise<LoadedAccount> {
    const imported = await storage.tryImportLegacyDb();
    if (!imported) return empty;
    const { snapshot, outbox } = imported;
    const stored = { snapshot, serverVersion: 0, lastSyncedMs: null };
    await storage.saveChanges(LOCAL_ACCOUNT_KEY, outbox, stored);
    store.rememberStoredOutbox(outbox);
    await storage.deleteLegacyDb();
    return { ...empty, stored, data: { ...empty.data, outbox } };
  }

  async function readStoredInvite(): Promise<string | null> {
    const stored = await secureStorage.readPreference(PENDING_INVITE_PREF_KEY).catch(() => null);
    return extractFamilyInviteToken(stored ?? '') || null;
  }

  async function readLanguageChoice(): Promise<LanguageChoice> {
    const stored = await secureStorage.readPreference(DEVICE_LANGUAGE_PREF_KEY).catch(() => null);
    const chosen = normalizeToAppLanguage(stored);
    return { chosen, initial: chosen ?? localeToAppLanguage(detectDeviceLocale()) };
  }

  /** A family brings its language to a device on which nobody has chosen one. */
  function inOwnLanguage(snapshot: AppSnapshot, { chosen, initial }: LanguageChoice): AppSnapshot {
    const stored = normalizeToAppLanguage(snapshot.language);
    if (!chosen && stored) inBackground(() => secureStorage.savePreference(DEVICE_LANGUAGE_PREF_KEY, stored));
    return { ...snapshot, language: chosen ?? stored ?? initial };
  }

  function speak(language: AppLanguage) {
    const locale = syncI18nLocale(language);
    if (locale === spoken) return;
    spoken = locale;
    inBackground(() => notifications.setNativeLocale(locale));
  }

  /** Every step may take long, and the user may sign out meanwhile. */
  async function catchUpWithServer(epoch: number): Promise<void> {
    const isOver = () => epoch !== currentSessionEpoch() || get().authMode !== 'authenticated';

    await store.refreshSessionSingleFlight();
    if (isOver()) return;
    const accessToken = accessTokenOf(get());
    if (accessToken) inBackground(() => server.updateUserLocale(accessToken, getActiveLocale()));
    inBackground(() => get().registerDevicePushToken());
    await settled(() => catchUp(get));
    if (isOver()) return;
    await settled(() => get().refreshProfileMe());
    if (isOver()) return;

    const currentToken = accessTokenOf(get());
    const overview = currentToken ? await server.getFamilyOverview(currentToken) : null;
    if (isOver()) return;
    if (overview?.ok) await settled(() => get().reconcileCloudFamilyMembers(overview.data));
    if (isOver()) return;
    store.syncLocalAlarmsForState(get().snapshot);
    await get().reconcileDerivedAchievements();
  }

  async function bootstrap(): Promise<void> {
    if (get().initialized) return;
    running ??= start()
      .catch(async (error) => {
        // The next try needs a connection that has met no damage.
        await storage.close();
        throw error;
      })
      .finally(() => {
        running = null;
      });
    await running;
  }

  return {
    bootstrap,

    async beginAnew() {
      try {
        // The key may have come back.
        await bootstrap();
      } catch (error) {
        if (!isDataUnreadable(error)) throw error;
        await storage.beginAnew();
        await bootstrap();
      }
    },
  };
}
