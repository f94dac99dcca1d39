import {
  appendNotificationLogEntry,
  MAX_NOTIFICATION_READ_IDS,
  notificationLogPrefKey,
  notificationReadIdsPrefKey,
  parseStoredNotificationLog,
  parseStoredReadIds,
} from '@/notifications/notificationLog';
import type { NotificationLogEntry } from '@/notifications/types';
import { settled } from '../inBackground';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, accountKeyFor, familyRemindersOf } from '../storeHelpers';
import type { InboxActions } from '../storeState';

type Inbox = Omit<InboxActions, 'registerDevicePushToken' | 'remindAgain'>;

/** The received notifications, what of them was read, and the family's nudges. */
export function createInboxActions({
  get,
  set,
  secureStorage,
  server,
  notifications,
  currentSessionEpoch,
}: StoreContext): Inbox {
  let loading: { key: string; done: Promise<void> } | null = null;

  /**
   * Brings the stored inbox of the account into the store, once. Whatever is written before that would replace
   * it. False when the account has changed meanwhile.
   */
  async function isLoaded(): Promise<boolean> {
    const epoch = currentSessionEpoch();
    const accountKey = accountKeyFor(get());
    const key = `${epoch} ${accountKey}`;
    if (loading?.key !== key) loading = { key, done: load(accountKey, epoch) };
    await loading.done;
    return epoch === currentSessionEpoch();
  }

  async function load(accountKey: string, epoch: number): Promise<void> {
    const read = (key: string) => secureStorage.readPreference(key).catch(() => null);
    const [logText, readIdsText] = await Promise.all([
      read(notificationLogPrefKey(accountKey)),
      read(notificationReadIdsPrefKey(accountKey)),
    ]);
    if (epoch !== currentSessionEpoch()) return;
    const { notificationLog, notificationReadIds } = get();
    set({
      notificationLog: append(parseStoredNotificationLog(logText, Date.now()), notificationLog),
      notificationReadIds: latestReadIds([...parseStoredReadIds(readIdsText), ...notificationReadIds]),
    });
  }

  async function saveLog(): Promise<void> {
    if (!(await isLoaded())) return;
    const key = notificationLogPrefKey(accountKeyFor(get()));
    await settled(() => secureStorage.savePreference(key, JSON.stringify(get().notificationLog)));
  }

  async function saveReadIds(): Promise<void> {
    if (!(await isLoaded())) return;
    const key = notificationReadIdsPrefKey(accountKeyFor(get()));
    await settled(() => secureStorage.savePreference(key, JSON.stringify(get().notificationReadIds)));
  }

  return {
    async refreshNotificationInbox() {
      if (get().authMode === 'unauthenticated') return;
      const epoch = currentSessionEpoch();
      const [presented, fired] = await Promise.all([
        notifications.getPresentedNotificationEntries().catch(() => []),
        notifications.drainFiredNativeAlarms().catch(() => []),
        isLoaded(),
      ]);
      if (epoch !== currentSessionEpoch()) return;

      const { notificationLog } = get();
      const log = append(notificationLog, [...presented, ...fired]);
      if (log.length !== notificationLog.length || log[0]?.id !== notificationLog[0]?.id) {
        set({ notificationLog: log });
        await saveLog();
      }

      const accessToken = accessTokenOf(get());
      if (!accessToken || epoch !== currentSessionEpoch()) return;
      const overview = await server.getFamilyOverview(accessToken);
      if (!overview.ok || epoch !== currentSessionEpoch()) return;
      set({ familyReminders: familyRemindersOf(overview.data) });
    },

    async recordReceivedNotification(entry) {
      if (get().authMode === 'unauthenticated') return;
      set(({ notificationLog }) => ({ notificationLog: append(notificationLog, [entry]) }));
      await saveLog();
    },

    async markNotificationRead(id) {
      const { notificationReadIds } = get();
      if (!id || notificationReadIds.includes(id)) return;
      set({ notificationReadIds: latestReadIds([...notificationReadIds, id]) });
      await saveReadIds();
    },

    async markAllNotificationsRead(ids) {
      const epoch = currentSessionEpoch();
      set(({ notificationReadIds }) => ({
        notificationReadIds: latestReadIds([...notificationReadIds, ...ids.filter(Boolean)]),
      }));
      await saveReadIds();

      const accessToken = accessTokenOf(get());
      if (!accessToken || epoch !== currentSessionEpoch()) return;
      const { familyReminders } = get();
      const unacknowledged = familyReminders.filter(({ ackedAtEpochMs }) => !ackedAtEpochMs);
      if (unacknowledged.length === 0) return;
      const ackedAtEpochMs = Date.now();
      set({
        familyReminders: familyReminders.map((reminder) =>
          unacknowledged.includes(reminder) ? { ...reminder, ackedAtEpochMs } : reminder,
        ),
      });
      await Promise.all(
        unacknowledged.map(({ id }) => settled(() => server.ackFamilyReminder(accessToken, id))),
      );
    },

    async clearNotificationLog() {
      if (!(await isLoaded())) return;
      set({ notificationLog: [] });
      await saveLog();
    },

    async ackFamilyReminderInInbox(reminderId) {
      if (!reminderId) return false;
      const accessToken = accessTokenOf(get());
      const ackedAtEpochMs = Date.now();
      set(({ notificationReadIds, familyReminders }) => ({
        notificationReadIds: latestReadIds([...notificationReadIds, `fam:${reminderId}`]),
        familyReminders: familyReminders.map((reminder) =>
          reminder.id === reminderId ? { ...reminder, ackedAtEpochMs } : reminder,
        ),
      }));
      await saveReadIds();
      if (!accessToken) return true;
      return (await server.ackFamilyReminder(accessToken, reminderId)).ok;
    },
  };
}

function append(
  log: NotificationLogEntry[],
  entries: readonly NotificationLogEntry[],
): NotificationLogEntry[] {
  const now = Date.now();
  return entries.reduce((appended, entry) => appendNotificationLogEntry(appended, entry, now), log);
}

function latestReadIds(ids: readonly string[]): string[] {
  return [...new Set(ids)].slice(-MAX_NOTIFICATION_READ_IDS);
}
