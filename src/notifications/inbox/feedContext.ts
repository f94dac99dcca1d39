import { appLanguageToLocale, type LocaleCode } from '@/core/languages';
import type { TextKey } from '@/core/textKeys';
import { type TextOptions, tCore } from '@/core/texts';
import type { FamilyReminder } from '@/data/server/types';
import type { FamilyMember } from '@/domain/records/member';
import type { AvailableUpdate } from '@/domain/records/release';
import type { AppSnapshot } from '@/domain/records/snapshot';
import type { InboxItem, NotificationLogEntry, PermissionHealth } from '../types';

export interface InboxFeedInput {
  /** Newest first. */
  logEntries: readonly NotificationLogEntry[];
  readIds: readonly string[];
  familyReminders: readonly FamilyReminder[];
  snapshot: AppSnapshot;
  /** Without a viewer nothing is due for anyone. */
  currentUser?: FamilyMember | null;
  availableUpdate?: AvailableUpdate | null;
  permissionHealth?: PermissionHealth | null;
  syncStatus: string;
  todayIsoStr: string;
  nowTimeHHmmStr: string;
  nowMs?: number;
}

export interface FeedContext extends InboxFeedInput {
  nowMs: number;
  locale: LocaleCode;
  /** Gives a text in the family's language, which the feed is in. */
  say: (key: TextKey<'notifications'>, values?: TextOptions<'notifications'>) => string;
}

/** An item before its read mark is looked up. */
export type FeedItem = Omit<InboxItem, 'read'> & {
  /** It counts as read without a mark. */
  read?: boolean;
};

export function createFeedContext(input: InboxFeedInput): FeedContext {
  const locale = appLanguageToLocale(input.snapshot.language);
  return {
    ...input,
    nowMs: input.nowMs ?? Date.now(),
    locale,
    say: (key, values) => tCore(key, { ...values, ns: 'notifications', lng: locale }),
  };
}

/**
 * Makes the items of a list of records. One that holds something unreadable has none: nothing about it could be
 * said, and it must not empty the whole inbox.
 */
export function itemsOf<Item>(records: readonly Item[], toItems: (record: Item) => FeedItem[]): FeedItem[] {
  return records.flatMap((record) => {
    try {
      return toItems(record);
    } catch {
      return [];
    }
  });
}
