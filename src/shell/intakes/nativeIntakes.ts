import { inBackground } from '@/store/inBackground';
import type { ShellServices } from '../shellServices';
import { endAll, onForeground } from '../tasks/onForeground';
import { createDueReminders } from './dueReminders';
import { createPendingActions } from './pendingActions';

const DUE_CHECK_MS = 15_000;

/** The app's side of the alarms, while somebody uses it. What it remembers outlives a change of user. */
export function createNativeIntakes(services: ShellServices) {
  const { getState, notifications } = services;
  const { handleNativeIntakeAction, drain } = createPendingActions(services);
  const { handleDueEvent, checkDueForeground } = createDueReminders(services);

  const refreshInbox = () => inBackground(() => getState().refreshNotificationInbox());

  return {
    /** Applies what was pressed on alarms, and shows and records what rings. Gives its end. */
    startEvents(): () => void {
      inBackground(drain);
      return endAll(
        notifications.subscribeNativeIntakeEvents({
          onDue: handleDueEvent,
          onAction(action) {
            const { liveIntakeBanner, setLiveIntakeBanner } = getState();
            inBackground(() => handleNativeIntakeAction(action));
            if (liveIntakeBanner?.slotId === action.slotId) setLiveIntakeBanner(null);
          },
        }),
        notifications.subscribeIncomingNotifications((entry) => {
          inBackground(() => getState().recordReceivedNotification(entry));
          // The server knows more of a family reminder than its notification says.
          if (entry.category === 'FAMILY') refreshInbox();
        }),
        onForeground(() => {
          inBackground(drain);
          refreshInbox();
        }),
      );
    },

    startDueCheck(): () => void {
      const timer = setInterval(checkDueForeground, DUE_CHECK_MS);
      return () => clearInterval(timer);
    },
  };
}
