/*
 * Prepares a finished feed for display: one function splits it into titled groups, the other words
 * the age of an item. Both work with local calendar days as ISO dates and take "today" from the
 * caller, though the second can derive it from its clock.
 */
import { addDays, formatShortDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { appLanguageToLocale } from '@/core/languages';
import { tCore } from '@/core/texts';
import type { InboxItem } from '../types';

/**
 * The order here is the order of the groups on display.
 */
const SECTION_KEYS = ['UNREAD', 'TODAY', 'YESTERDAY', 'EARLIER'] as const;
type SectionKey = (typeof SECTION_KEYS)[number];

export interface InboxSection {
  key: SectionKey;
  titleRu: string;
  titleEn: string;
  title: string;
  items: InboxItem[];
}

/** Groups the items by what is unread and by day, without empty groups. The items keep their order. */
export function groupNotificationInboxSections(
  items: readonly InboxItem[],
  today: string,
  language?: string | null,
): InboxSection[] {
  const yesterday = addDays(today, -1);
  const sectionOf = ({ read, createdAtMs }: InboxItem): SectionKey => {
    // Being unread outweighs the day, so an old unread item is not buried under EARLIER.
    if (!read) return 'UNREAD';
    const date = todayIso(createdAtMs);
    if (date === today) return 'TODAY';
    // Whatever is neither today nor yesterday lands in EARLIER, a later day included.
    return date === yesterday ? 'YESTERDAY' : 'EARLIER';
  };
  const titleOf = (key: SectionKey, lng?: string) =>
    tCore(`inbox.sections.${key}`, { ns: 'notifications', lng });

  return SECTION_KEYS.map((key) => ({
    key,
    titleRu: titleOf(key, 'ru'),
    titleEn: titleOf(key, 'en'),
    title: titleOf(key, language ?? undefined),
    items: items.filter((item) => sectionOf(item) === key),
  })).filter((section) => section.items.length > 0);
}

/** "just now", "5m ago", "14:05", "Yesterday, 23:50" or "Mar 5, 14:05". */
export function formatRelativeNotificationTime(
  createdAtMs: number,
  nowMs = Date.now(),
  today = todayIso(nowMs),
  language: string | null = 'RU',
): string {
  const lng = appLanguageToLocale(language);
  // Rounded down, so 59 seconds give 0 and read as just now. A moment ahead of the clock gives a
  // negative number and reads the same.
  const minutes = Math.floor((nowMs - createdAtMs) / 60_000);
  if (minutes < 1) return tCore('inbox.time.justNow', { ns: 'notifications', lng });
  if (minutes < 60) return tCore('inbox.time.minutesAgo', { ns: 'notifications', lng, count: minutes });

  const dateIso = todayIso(createdAtMs);
  const time = nowTimeHHmm(createdAtMs);
  // Reached from 60 minutes on; before that, the minutes are told even across midnight.
  if (dateIso === today) return time;
  if (dateIso === addDays(today, -1))
    return tCore('inbox.time.yesterdayAt', { ns: 'notifications', lng, time });
  const date = formatShortDateLocalized(dateIso, lng);
  return tCore('inbox.time.dateAt', { ns: 'notifications', lng, date, time });
}
