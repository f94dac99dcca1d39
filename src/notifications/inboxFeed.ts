import { cabinetItems } from './inbox/cabinetItems';
import { dueCareItems, dueIntakeItems } from './inbox/dueItems';
import { familyItems } from './inbox/familyItems';
import { createFeedContext, type InboxFeedInput } from './inbox/feedContext';
import { logItems } from './inbox/logItems';
import { systemItems } from './inbox/systemItems';
import type { InboxItem } from './types';

export {
  formatRelativeNotificationTime,
  groupNotificationInboxSections,
  type InboxSection,
} from './inbox/sections';
export type { InboxFeedInput };

/**
 * Builds the one list of what the app has told the user and of what needs attention now: unread items first,
 * the newest at the top of each half.
 */
export function buildNotificationInboxFeed(input: InboxFeedInput): InboxItem[] {
  const context = createFeedContext(input);
  const logged = logItems(context);
  const readIds = new Set(input.readIds);
  return [
    ...familyItems(context),
    ...systemItems(context),
    ...cabinetItems(context),
    ...logged,
    ...dueIntakeItems(context, logged),
    ...dueCareItems(context, logged),
  ]
    .map((item) => ({ ...item, read: item.read || readIds.has(item.id) }))
    .sort((a, b) => Number(a.read) - Number(b.read) || b.createdAtMs - a.createdAtMs);
}

export function countUnreadInboxNotifications(items: readonly InboxItem[]): number {
  return items.filter((item) => !item.read).length;
}
