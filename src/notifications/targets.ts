import { buildSettings } from '@/core/appConfig';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { trimmed } from '@/domain/records/storedTexts';
import { extractCareEventIdFromAlarm, isCareSlotId } from './slotIdentifiers';
import type { NotificationTarget } from './types';

export const FAMILY_CHANNEL_ID = 'kalvio_family_reminders';
export const UPDATES_CHANNEL_ID = 'kalvio_app_updates';
export const UPDATE_NOTIFICATION_TAG = 'kalvio_app_update';
/** The update notifications that the app posts itself. */
export const LOCAL_UPDATE_NOTIFICATION_IDS = [
  'kalvio_update_ota',
  'kalvio_update_apk',
  'kalvio_update_apk_ready',
] as const;
/** The preference that switches the automatic update check off ("0"); "1" or none leaves it on. */
export const AUTO_UPDATE_CHECK_PREF_KEY = 'auto_check_app_updates';

/** The slot of test alarms. It leads nowhere. */
export const TEST_SLOT_ID = 'test_preview_slot';
const UPDATES_ROUTE = '/profile/updates';
/** The form on which a new care event is entered stands where others have their id. */
const NEW_CARE_EVENT = 'new';

// Channels with a sound that the user chose have names of their own.
const FAMILY_CHANNEL_PREFIX = 'kalvio_family_';
const UPDATES_CHANNEL_PREFIX = 'kalvio_updates_';

/** Phrases of update titles in all languages, older wordings included. */
const UPDATE_TITLES = [
  'обновление kalvio',
  'доступна новая версия kalvio',
  'kalvio update',
  'kalvio ota update',
  'new kalvio version',
  'абнаўленне kalvio',
  'kalvio жаңартуы',
];
const DOWNLOADED = ['загружено', 'downloaded', 'загружана', 'жүктелді'];

const FAMILY_TYPES = ['family_reminder', 'medication_reminder'];
const TODAY_ROUTES = ['/today', '/(tabs)/today'];

/**
 * Finds where a notification leads, from the data it carries. The first that applies counts:
 *
 * 1. an update, or the check of the reminders;
 * 2. a care event, named by its fields or by the route;
 * 3. an intake, named by its slot or by the route;
 * 4. a reminder from the family.
 */
export function parseNotificationTarget(data: unknown, nowMs = Date.now()): NotificationTarget | null {
  const fields = readFields<JsonObject>(data);
  const ts = String(nowMs);
  const type = trimmed(fields.type);
  const route = withoutAppPrefix(trimmed(fields.route));
  const slotId = trimmed(fields.slotId);

  if (type === 'app_update' || route === UPDATES_ROUTE) {
    return { kind: 'updates', updateKind: trimmed(fields.updateKind) || trimmed(fields.kind), ts };
  }
  if (type === 'push_test' || route === '/profile/reminders') return { kind: 'reminders', ts };

  const careEventId = trimmed(fields.careEventId);
  if (type === 'care_event' || careEventId || isCareSlotId(slotId)) {
    const eventId = extractCareEventIdFromAlarm(slotId, careEventId || trimmed(fields.medicationId));
    if (eventId) return { kind: 'care_event', eventId, ts };
  }
  return (
    careEventTarget(idBehind(route, '/care-event/'), ts) ??
    intakeTarget(slotId, ts) ??
    intakeTarget(idBehind(route, '/intake/'), ts) ??
    (FAMILY_TYPES.includes(type) || TODAY_ROUTES.includes(route)
      ? familyReminderTarget(trimmed(fields.reminderId), ts)
      : null)
  );
}

/** Finds where a link leads that opened the app: one of the app's own, or one of any web address. */
export function parseNotificationDeepLink(url: unknown, nowMs = Date.now()): NotificationTarget | null {
  const ts = String(nowMs);
  const path = withoutAppPrefix(pathOfLink(trimmed(url)));
  const [, place, id] = /^\/(intake|care-event)\/([^/?#]+)/i.exec(path) ?? [];
  switch (place?.toLowerCase()) {
    case 'intake':
      return intakeTarget(decodePercent(id).trim(), ts);
    case 'care-event':
      return careEventTarget(decodePercent(id).trim(), ts);
    default:
      return /^\/profile\/updates(?![^/?#])/i.test(path) ? { kind: 'updates', updateKind: '', ts } : null;
  }
}

interface NotificationResponse {
  identifier?: string | null;
  actionIdentifier?: string | null;
  notificationDate?: number | null;
  data?: unknown;
}

/** The system may deliver one tap twice. Both times it gives the same key. */
export function buildNotificationResponseDedupKey(response: NotificationResponse): string {
  const data = readFields<JsonObject>(response.data);
  const { notificationDate: date } = response;
  const tokens = [data.ts, data.updateId, data.versionCode, data.reminderId, data.slotId];
  return [
    trimmed(response.identifier) || 'anon',
    trimmed(response.actionIdentifier) || 'default',
    typeof date === 'number' && Number.isFinite(date) ? Math.trunc(date) : 0,
    tokens.map(trimmed).find(Boolean) ?? '',
  ].join('|');
}

interface PresentedNotification {
  identifier?: string | null;
  title?: string | null;
  channelId?: string | null;
  data?: unknown;
}

/** Tells an update notification by whatever it still carries: one from the server may lack all but its title. */
export function isPresentedUpdateNotification(notification: PresentedNotification): boolean {
  const identifier = trimmed(notification.identifier);
  const data = readFields<JsonObject>(notification.data);
  const title = trimmed(notification.title).toLowerCase();
  return (
    LOCAL_UPDATE_NOTIFICATION_IDS.some((id) => id === identifier) ||
    identifier.includes(`tag=${UPDATE_NOTIFICATION_TAG}`) ||
    isUpdatesChannel(trimmed(notification.channelId)) ||
    trimmed(data.type) === 'app_update' ||
    withoutAppPrefix(trimmed(data.route)) === UPDATES_ROUTE ||
    trimmed(data.tag) === UPDATE_NOTIFICATION_TAG ||
    UPDATE_TITLES.some((phrase) => title.includes(phrase)) ||
    isDownloadedTitle(title)
  );
}

export function isUpdatesChannel(channelId: string): boolean {
  return channelId === UPDATES_CHANNEL_ID || channelId.startsWith(UPDATES_CHANNEL_PREFIX);
}

export function isFamilyChannel(channelId: string): boolean {
  // The default channel's name begins so too.
  return channelId.startsWith(FAMILY_CHANNEL_PREFIX);
}

/** "Kalvio v2.4.0 downloaded"; the title in lower case. */
export function isDownloadedTitle(title: string): boolean {
  return title.startsWith('kalvio v') && DOWNLOADED.some((word) => title.includes(word));
}

function intakeTarget(slotId: string, ts: string): NotificationTarget | null {
  return slotId && slotId !== TEST_SLOT_ID ? { kind: 'intake', slotId, ts } : null;
}

function careEventTarget(eventId: string, ts: string): NotificationTarget | null {
  return eventId && eventId !== NEW_CARE_EVENT ? { kind: 'care_event', eventId, ts } : null;
}

function familyReminderTarget(reminderId: string, ts: string): NotificationTarget {
  return { kind: 'family_reminder', ...(reminderId && { reminderId }), ts };
}

/** The website has the same pages below "/app". */
function withoutAppPrefix(path: string): string {
  return path.replace(/^\/app(?=\/)/i, '');
}

function idBehind(route: string, folder: string): string {
  if (!route.startsWith(folder)) return '';
  return decodePercent(route.slice(folder.length).replace(/[?#].*$/s, '')).trim();
}

/** Gives what follows the host, or what follows the scheme in a link of the app's own; else an empty text. */
function pathOfLink(link: string): string {
  const [, scheme = '', rest = ''] = /^([^:/?#]+):\/\/(.*)$/s.exec(link) ?? [];
  if (scheme.toLowerCase() === buildSettings.linkScheme.toLowerCase()) return `/${rest}`;
  return /^https?$/i.test(scheme) ? rest.replace(/^[^/?#]+/, '') : '';
}

function decodePercent(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // A link with a broken escape still names the record as it stands there.
    return text;
  }
}
