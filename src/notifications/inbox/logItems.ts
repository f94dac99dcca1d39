import { resolveRouteForLogEntry } from '../notificationLog';
import type { FeedContext, FeedItem } from './feedContext';

/** While an update is on offer, its notification would only say so again. */
const UPDATE_HELD_BACK_MS = 6 * 3_600_000;

/** The notifications that reached the device, but for those that another item of the feed stands for. */
export function logItems({ logEntries, familyReminders, availableUpdate, nowMs }: FeedContext): FeedItem[] {
  const reminderIds = new Set(familyReminders.map((reminder) => reminder?.id));
  return logEntries
    .filter(({ familyReminderId, route, createdAtMs }) => {
      if (familyReminderId && reminderIds.has(familyReminderId)) return false;
      const isOfOffer = Boolean(availableUpdate) && route === '/profile/updates';
      return !isOfOffer || nowMs - createdAtMs >= UPDATE_HELD_BACK_MS;
    })
    .map((entry) => {
      const { route, ...shown } = entry;
      return { ...shown, source: 'received_log', actionRoute: resolveRouteForLogEntry(entry) ?? undefined };
    });
}
