import type { KalvioAlarmModule } from '@/platform/nativeModules/types';
import { computeSlotNotificationIdentifiers } from '../slotIdentifiers';
import type { NotificationAdapter } from '../types';
import { attempt, attemptAll } from './attempt';
import type { Device } from './device';
import { dismissAll } from './tray';

/** Takes away what is still shown of intakes that need no reminder any more. */
export function createSlotDismissal(
  { notifications }: Device,
  alarmModule: KalvioAlarmModule | null,
): Pick<
  NotificationAdapter,
  'dismissAllNotifications' | 'dismissSlotNotifications' | 'dismissNotificationsForResolvedSlots'
> {
  const readPresented = () => attempt(() => notifications.getPresented(), []);

  return {
    async dismissAllNotifications() {
      await dismissAll(notifications, await readPresented());
    },
    async dismissSlotNotifications(slotId, { medicationId, dateIso, scheduledTime } = {}) {
      if (!slotId) return;
      const identifiers = computeSlotNotificationIdentifiers({
        slotId,
        medicationId,
        dateIso,
        scheduledTime,
      });
      await attemptAll([
        ...identifiers.map((identifier) => () => notifications.dismiss(identifier)),
        () =>
          alarmModule?.dismissNotificationsForSlot?.(
            slotId,
            medicationId ?? null,
            dateIso ?? null,
            scheduledTime ?? null,
          ),
        async () =>
          dismissAll(
            notifications,
            (await readPresented()).filter(({ data }) => data?.slotId === slotId),
          ),
      ]);
    },
    async dismissNotificationsForResolvedSlots(slots) {
      if (slots.length === 0) return;
      const slotIds = new Set<unknown>(slots.map(({ slotId }) => slotId).filter(Boolean));
      const shownByModule = await attempt(() => alarmModule?.listShownSlotIds?.(), []);
      await attemptAll(
        shownByModule
          .filter((slotId) => slotIds.has(slotId))
          .map((slotId) => () => alarmModule?.dismissNotificationsForSlot?.(slotId, null, null, null)),
      );

      const presented = await readPresented();
      // The usual case after a hand-over: the identifiers of two days' intakes need not be computed.
      if (presented.length === 0) return;
      const identifiers = new Set(slots.flatMap(computeSlotNotificationIdentifiers));
      await dismissAll(
        notifications,
        presented.filter(({ identifier, data }) => identifiers.has(identifier) || slotIds.has(data?.slotId)),
      );
    },
  };
}
