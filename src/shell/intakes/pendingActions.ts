import { isCareSlotId } from '@/notifications/slotIdentifiers';
import { TEST_SLOT_ID } from '@/notifications/targets';
import type { PendingIntakeAction, SlotNotificationRef } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { findSlotOfAlarm, keyOfPress } from '@/store/intakes/alarmTakes';
import type { ShellServices } from '../shellServices';
import { answerCareEvent } from './careEventAnswer';
import { createRecentKeys } from './recentKeys';
import { remindAgainAt } from './remindAgainAt';
import { isChangedSince, timeOfPress } from './timeOfPress';

/**
 * Applies what was pressed on an alarm, outside the app or over it. An action may arrive as an event and again
 * with the pending ones; it changes the family once. The alarm module keeps it until it is acknowledged, which
 * happens only after the change is saved.
 */
export function createPendingActions({ getState, notifications }: ShellServices) {
  const processedIntakeActionIds = createRecentKeys();

  async function applyToIntake(action: PendingIntakeAction): Promise<SlotNotificationRef> {
    const { medicationId, dateIso, scheduledTime, newTimeHHmm, newDateIso } = action;
    const planned = { medicationId, dateIso, scheduledTime };
    if (action.action === 'TAKE') return { slotId: await getState().markTakenAtAlarm(action), ...planned };

    const slot = findSlotOfAlarm(getState, action);
    const slotId = slot?.id ?? action.slotId;
    if (action.action === 'SNOOZE' && newTimeHHmm && !isChangedSince(slot, action)) {
      const againAt = remindAgainAt(getState().snapshot, slotId, action);
      if (againAt === null)
        await getState().rescheduleSlot(slotId, newTimeHHmm, newDateIso, timeOfPress(action));
      else await getState().remindAgain(slotId, againAt);
    }
    return { slotId, ...planned };
  }

  async function acknowledge({ actionId }: PendingIntakeAction): Promise<void> {
    if (actionId) await notifications.ackPendingIntakeAction(actionId);
  }

  async function handleNativeIntakeAction(action: PendingIntakeAction): Promise<void> {
    if (!action.slotId || action.slotId === TEST_SLOT_ID) return acknowledge(action);

    const key = keyOfPress(action);
    if (processedIntakeActionIds.has(key)) return;
    processedIntakeActionIds.add(key);
    try {
      const { slotId, ...planned } = isCareSlotId(action.slotId)
        ? await answerCareEvent(getState(), action)
        : await applyToIntake(action);
      // One that comes again after a failed save finds its change made already, and saves nothing itself.
      await getState().ensureSaved();
      inBackground(() => notifications.dismissSlotNotifications(slotId, planned));
    } catch {
      // Not saved: the module delivers it again.
      processedIntakeActionIds.forget(key);
      return;
    }
    await acknowledge(action);
  }

  return {
    handleNativeIntakeAction,

    /** Applies what was pressed while the app was not running, in its order. */
    async drain(): Promise<void> {
      const actions = await notifications.drainPendingIntakeActions().catch(() => []);
      // Without waiting in between: a course could change meanwhile, and later presses get another day's dose.
      await Promise.all(actions.map(handleNativeIntakeAction));
    },
  };
}
