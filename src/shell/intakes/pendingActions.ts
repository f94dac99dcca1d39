import { nowTimeHHmm } from '@/core/dates';
import { isCareSlotId } from '@/notifications/slotIdentifiers';
import { TEST_SLOT_ID } from '@/notifications/targets';
import type { PendingIntakeAction, SlotNotificationRef } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import { isDateText } from '@/store/storeHelpers';
import type { ShellServices } from '../shellServices';
import { answerCareEvent } from './careEventAnswer';
import { createRecentKeys } from './recentKeys';
import { snoozesToEarlier } from './snoozesToEarlier';

/**
 * Applies what was pressed on an alarm, outside the app or over it. An action may arrive as an event and again
 * with the pending ones; it changes the family once. The alarm module keeps it until it is acknowledged, which
 * happens only after the change is saved.
 */
export function createPendingActions({ getState, notifications }: ShellServices) {
  const processedIntakeActionIds = createRecentKeys();

  async function applyToIntake(action: PendingIntakeAction): Promise<SlotNotificationRef> {
    const { medicationId, dateIso, scheduledTime, newTimeHHmm, newDateIso } = action;
    const slotId = findSlotId(action);
    if (action.action === 'TAKE') {
      await getState().markSlotTaken(slotId, { takenAtIso: timeOfAction(action.timestampMs) });
    } else if (
      action.action === 'SNOOZE' &&
      newTimeHHmm &&
      !snoozesToEarlier(getState().snapshot, slotId, action)
    ) {
      await getState().rescheduleSlot(slotId, newTimeHHmm, newDateIso);
    }
    return { slotId, medicationId, dateIso, scheduledTime };
  }

  /** The alarm may ring on a day whose intakes are not planned yet; then its slot has another id, or none. */
  function findSlotId({ slotId, medicationId, dateIso, scheduledTime }: PendingIntakeAction): string {
    const slots = () => getState().snapshot.intakeSlots;
    const isKnown = slots().some(({ id }) => id === slotId);
    if (isKnown || !scheduledTime || !isDateText(dateIso)) return slotId;
    getState().ensureSlotsForDate(dateIso);
    const planned = slots().find(
      (slot) =>
        slot.medicationId === medicationId &&
        slot.dateIso === dateIso &&
        (slot.scheduledTimeIso === scheduledTime || slot.oneTimeOverrideTimeIso === scheduledTime),
    );
    return planned?.id ?? slotId;
  }

  async function acknowledge({ actionId }: PendingIntakeAction): Promise<void> {
    if (actionId) await notifications.ackPendingIntakeAction(actionId);
  }

  async function handleNativeIntakeAction(action: PendingIntakeAction): Promise<void> {
    if (!action.slotId || action.slotId === TEST_SLOT_ID) return acknowledge(action);

    const key = keyOf(action);
    if (processedIntakeActionIds.has(key)) return;
    processedIntakeActionIds.add(key);
    try {
      const { slotId, ...planned } = isCareSlotId(action.slotId)
        ? await answerCareEvent(getState(), action)
        : await applyToIntake(action);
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

    /** Applies what was pressed while the app was not running, one action after the other. */
    async drain(): Promise<void> {
      const actions = await notifications.drainPendingIntakeActions().catch(() => []);
      for (const action of actions) await handleNativeIntakeAction(action);
    },
  };
}

function keyOf({ actionId, slotId, action, timestampMs, newTimeHHmm = '' }: PendingIntakeAction): string {
  return actionId || [slotId, action, timestampMs, newTimeHHmm].join(':');
}

/** The medicine was taken when the button was pressed, which may be long ago. Without a sound time that is now. */
function timeOfAction(timestampMs: number): string | undefined {
  return timestampMs > 0 && timestampMs <= Date.now() ? nowTimeHHmm(timestampMs) : undefined;
}
