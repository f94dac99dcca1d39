import { tCore } from '@/core/texts';
import { type JsonObject, readFields } from '@/data/wire/readJson';
import { numberOr } from '@/domain/records/storedNumbers';
import { trimmed } from '@/domain/records/storedTexts';
import { isDownloadedTitle, isFamilyChannel, isUpdatesChannel, parseNotificationTarget } from './targets';
import type { NotificationLogEntry } from './types';

const MINUTE_MS = 60_000;
/** Tests in a row are one entry for each five seconds. */
const TEST_PERIOD_MS = 5000;
/** September 2001: what lies before it was given in seconds. */
const EARLIEST_MS = 1_000_000_000_000;
const TITLE_IN_ID_LENGTH = 24;

// By these phrases a notification without data is sorted. They are wider than those that let the app take an
// update notification away: a wrong guess here only puts an entry under another heading.

const UPDATE_TITLES = [
  'обновление kalvio',
  'новая версия kalvio',
  'kalvio update',
  'new kalvio version',
  'абнаўленне kalvio',
  'kalvio жаңартуы',
];
const FAMILY_TITLES = [
  'напоминание от ',
  'семейное напоминание',
  'reminder from ',
  'family reminder',
  'напамін ад ',
  'сямейны напамін',
  'отбасылық еске салу',
];

/** A notification as the system reports it, or the data of a tapped one. */
export interface OsNotification {
  identifier?: string | null;
  title?: string | null;
  body?: string | null;
  /** When it was posted, in epoch milliseconds. */
  dateMs?: number | null;
  data?: unknown;
}

/** Gives the log entry of a notification, or null for one that says nothing. */
export function logEntryFromOsNotification(notification: OsNotification): NotificationLogEntry | null {
  const title = trimmed(notification.title);
  const body = trimmed(notification.body);
  if (!title && !body) return null;

  const identifier = trimmed(notification.identifier);
  const data = readFields<JsonObject>(notification.data);
  const postedMs = Math.trunc(numberOr(notification.dateMs, 0));
  const createdAtMs = postedMs > EARLIEST_MS ? postedMs : Date.now();
  const minute = Math.floor(createdAtMs / MINUTE_MS);
  const common = { severity: 'info', title, body, createdAtMs } as const;

  const target = parseNotificationTarget(data, createdAtMs);
  switch (target?.kind) {
    case 'updates':
      return {
        ...common,
        id: `log:update:${trimmed(data.updateId) || trimmed(data.versionCode) || minute}`,
        category: 'SYSTEM',
        title: title || fallbackText('updateTitle'),
        body: body || fallbackText('updateBody'),
        route: '/profile/updates',
      };
    case 'family_reminder':
      return {
        ...common,
        id: `log:fam:${target.reminderId || identifier || createdAtMs}`,
        category: 'FAMILY',
        title: title || fallbackText('familyTitle'),
        body: body || fallbackText('familyBody'),
        route: '/(tabs)/today',
        ...(target.reminderId && { familyReminderId: target.reminderId }),
      };
    case 'care_event':
      return {
        ...common,
        id: `log:care:${target.eventId}:${minute}`,
        category: 'INTAKE',
        title: title || fallbackText('careTitle'),
        route: `/care-event/${target.eventId}`,
        careEventId: target.eventId,
      };
    case 'intake':
      return {
        ...common,
        id: `log:intake:${target.slotId}:${minute}`,
        category: 'INTAKE',
        title: title || fallbackText('intakeTitle'),
        route: `/intake/${target.slotId}`,
        slotId: target.slotId,
      };
    case 'reminders':
      return {
        ...common,
        id: `log:test:${identifier || Math.floor(createdAtMs / TEST_PERIOD_MS)}`,
        category: 'SYSTEM',
        severity: 'success',
        title: title || fallbackText('testTitle'),
        body: body || fallbackText('testBody'),
        route: '/profile/reminders',
      };
    default: {
      const category = guessCategory(trimmed(data.channelId), title.toLowerCase());
      return {
        ...common,
        id: `log:os:${identifier || `${title.slice(0, TITLE_IN_ID_LENGTH)}:${minute}`}`,
        category,
        title: title || fallbackText('genericTitle'),
        route: category === 'SYSTEM' ? '/profile/updates' : '/(tabs)/today',
      };
    }
  }
}

function guessCategory(channelId: string, title: string): 'SYSTEM' | 'FAMILY' | 'INTAKE' {
  const says = (phrase: string) => title.includes(phrase);
  if (isUpdatesChannel(channelId) || UPDATE_TITLES.some(says) || isDownloadedTitle(title)) return 'SYSTEM';
  return isFamilyChannel(channelId) || FAMILY_TITLES.some(says) ? 'FAMILY' : 'INTAKE';
}

type Fallback =
  | 'updateTitle'
  | 'updateBody'
  | 'familyTitle'
  | 'familyBody'
  | 'careTitle'
  | 'intakeTitle'
  | 'testTitle'
  | 'testBody'
  | 'genericTitle';

function fallbackText(name: Fallback): string {
  return tCore(`inbox.osFallback.${name}`, { ns: 'notifications' });
}
