/*
 * Turns reminders from the family into inbox items that link to their intake when the snapshot has
 * it, and to the today tab otherwise. The slot ids are checked once for the whole list, before the
 * items are made. Acknowledged reminders arrive already read and without an action label.
 */
import { type FeedContext, type FeedItem, itemsOf } from './feedContext';

export const familyItemId = (reminderId: string) => `fam:${reminderId}`;

/** The reminders that family members sent. Each can be acknowledged, which its sender sees. */
export function familyItems({ familyReminders, snapshot, nowMs, say }: FeedContext): FeedItem[] {
  // Empty entries go first: the ids below are read outside the try of itemsOf, where a null
  // reminder would throw and take the whole feed with it.
  const reminders = familyReminders.filter((reminder) => reminder?.id);
  const slotIds = existingIds(
    reminders.map((reminder) => reminder.slotId),
    snapshot.intakeSlots,
  );
  return itemsOf(reminders, (reminder) => {
    const { id, message, slotId, targetMemberName: target, medicationName: med } = reminder;
    // Both a missing time and 0 mean that nobody has acknowledged it yet.
    const isAcknowledged = (reminder.ackedAtEpochMs ?? 0) > 0;
    const isSlotHere = slotId !== undefined && slotIds.has(slotId);
    const item: FeedItem = {
      id: familyItemId(id),
      category: 'FAMILY',
      severity: 'info',
      title: say('inbox.family.title', { from: reminder.fromDisplayName }),
      body: message
        ? say('inbox.family.bodyWithMsg', { target, med, message })
        : say('inbox.family.bodyDefault', { target, med }),
      createdAtMs: reminder.createdAtEpochMs || nowMs,
      read: isAcknowledged,
      source: 'family_server',
      ...(!isAcknowledged && { actionLabel: say('inbox.family.actionAck') }),
      actionRoute: isSlotHere
        ? { pathname: '/intake/[id]', params: { id: slotId } }
        : { pathname: '/(tabs)/today' },
      ...(isSlotHere && { slotId }),
      familyReminderId: id,
    };
    return [item];
  });
}

/** Finds a few ids among the thousands of records without an index of them all. */
function existingIds(wanted: (string | undefined)[], records: readonly { id: string }[]): Set<string> {
  const ids = new Set(wanted.filter(Boolean));
  const found = new Set<string>();
  // Without a wanted id the scan of the records is skipped.
  if (ids.size > 0) for (const { id } of records) if (ids.has(id)) found.add(id);
  return found;
}
