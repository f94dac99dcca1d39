import { parseJson } from '@/core/parseJson';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { numberOr } from '@/domain/records/storedNumbers';
import { trimmed } from '@/domain/records/storedTexts';
import { logEntryFromOsNotification } from './receivedEntry';
import { TEST_SLOT_ID } from './targets';
import type {
  InboxActionRoute,
  NotificationCategory,
  NotificationLogEntry,
  NotificationSeverity,
} from './types';

/*
 * The notifications that reached this device, newest first, and what was read of them. The store keeps both
 * for each account as JSON texts; nothing in such a text can make reading it fail.
 */

export { logEntryFromOsNotification };

export const MAX_NOTIFICATION_LOG_ITEMS = 60;
export const NOTIFICATION_LOG_RETENTION_MS = 30 * 86_400_000;
export const MAX_NOTIFICATION_READ_IDS = 250;
/** One notification may be reported as posted, as received and as an alarm that rang. */
const SAME_NOTIFICATION_MS = 120_000;

const CATEGORIES: readonly NotificationCategory[] = ['INTAKE', 'FAMILY', 'CABINET', 'SYSTEM'];
const SEVERITIES: readonly NotificationSeverity[] = ['info', 'warning', 'error', 'success'];
const REFERENCES = ['route', 'slotId', 'careEventId', 'medicineId', 'familyReminderId'] as const;

export function notificationLogPrefKey(accountKey: string): string {
  return `kalvio_notif_log_v1_${accountPart(accountKey)}`;
}

export function notificationReadIdsPrefKey(accountKey: string): string {
  return `kalvio_notif_read_v1_${accountPart(accountKey)}`;
}

export function parseStoredNotificationLog(
  stored: string | null | undefined,
  nowMs = Date.now(),
): NotificationLogEntry[] {
  const entries = parseList(stored).flatMap((element) => readEntry(readFields<JsonObject>(element)) ?? []);
  return newestFirst(entries.filter((entry) => isKept(entry, nowMs)));
}

/** Adds an entry in place of what tells the same. The given log stays as it is. */
export function appendNotificationLogEntry(
  log: NotificationLogEntry[],
  entry: NotificationLogEntry,
  nowMs = Date.now(),
): NotificationLogEntry[] {
  const added = {
    ...entry,
    id: entry.id.trim(),
    title: entry.title.trim(),
    body: entry.body.trim(),
    createdAtMs: entry.createdAtMs > 0 ? entry.createdAtMs : nowMs,
  };
  if (!added.id || !added.title) return log;
  const others = log.filter(
    (other) => isKept(other, nowMs) && other.id !== added.id && !isSame(other, added),
  );
  return newestFirst([added, ...others]);
}

/** Gives the ids of the inbox items that were read, in the order in which they were. */
export function parseStoredReadIds(stored: string | null | undefined): string[] {
  const ids = parseList(stored).flatMap((id) => (typeof id === 'string' && id.trim() ? id : []));
  return ids.slice(-MAX_NOTIFICATION_READ_IDS);
}

/** Gives the screen that an entry opens, with its parameters. */
export function resolveRouteForLogEntry(entry: NotificationLogEntry): InboxActionRoute | null {
  const { careEventId, slotId, medicineId, route } = entry;
  if (careEventId) return { pathname: '/care-event/[id]', params: { id: careEventId } };
  if (slotId && slotId !== TEST_SLOT_ID) return { pathname: '/intake/[id]', params: { id: slotId } };
  if (medicineId) return { pathname: '/cabinet/[id]', params: { id: medicineId } };
  switch (route) {
    case '/profile/updates':
      return { pathname: route, params: { autoCheck: '1' } };
    case '/profile/reminders':
      return { pathname: route };
    case '/today':
    case '/(tabs)/today':
      return { pathname: '/(tabs)/today' };
    default:
      return null;
  }
}

function accountPart(accountKey: string): string {
  return (accountKey || 'local').replace(/[^A-Za-z0-9._-]/g, '_').slice(0, 64);
}

function parseList(stored: string | null | undefined): unknown[] {
  const list = parseJson(stored ?? null);
  return Array.isArray(list) ? list : [];
}

function readEntry(fields: JsonObject): NotificationLogEntry | null {
  const id = trimmed(fields.id);
  const title = trimmed(fields.title);
  const category = CATEGORIES.find((known) => known === fields.category);
  if (!id || !title || !category) return null;
  const entry: NotificationLogEntry = {
    id,
    category,
    severity: SEVERITIES.find((known) => known === fields.severity) ?? 'info',
    title,
    body: trimmed(fields.body),
    createdAtMs: numberOr(fields.createdAtMs, 0),
  };
  for (const name of REFERENCES) {
    const reference = fields[name];
    if (typeof reference === 'string' && reference) entry[name] = reference;
  }
  return entry;
}

function isKept({ createdAtMs }: NotificationLogEntry, nowMs: number): boolean {
  return createdAtMs > nowMs - NOTIFICATION_LOG_RETENTION_MS;
}

function isSame(a: NotificationLogEntry, b: NotificationLogEntry): boolean {
  return (
    a.category === b.category &&
    a.title === b.title &&
    a.body === b.body &&
    Math.abs(a.createdAtMs - b.createdAtMs) < SAME_NOTIFICATION_MS
  );
}

function newestFirst(entries: NotificationLogEntry[]): NotificationLogEntry[] {
  return entries.sort((a, b) => b.createdAtMs - a.createdAtMs).slice(0, MAX_NOTIFICATION_LOG_ITEMS);
}
