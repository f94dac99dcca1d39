import { parseJson } from '@/core/parseJson';
import type { NativeEventName } from '@/platform/nativeModules/types';
import type { IntakeDueEvent, NotificationAdapter, PendingIntakeAction, Unsubscribe } from '../types';
import type { Device } from './device';

/** Listens to an event that carries a JSON object; a payload that is none is dropped. */
export function onNativeObject<Payload extends object>(
  device: Pick<Device, 'onNativeEvent'>,
  name: NativeEventName,
  listener: (payload: Partial<Payload>) => void,
): Unsubscribe {
  return device.onNativeEvent(name, (text) => {
    const payload = parseJson<Partial<Payload>>(text);
    if (payload && typeof payload === 'object') listener(payload);
  });
}

export function createIntakeEvents(
  device: Pick<Device, 'onNativeEvent'>,
): Pick<NotificationAdapter, 'subscribeNativeIntakeEvents'> {
  return {
    subscribeNativeIntakeEvents({ onDue, onAction }) {
      const stopDue = onNativeObject<IntakeDueEvent>(device, 'KalvioIntakeDue', (event) => {
        if (event.slotId) onDue?.({ ...event, slotId: event.slotId });
      });
      const stopActions = onNativeObject<PendingIntakeAction>(device, 'KalvioIntakeAction', (action) => {
        if (isPendingAction(action)) onAction?.(action);
      });
      return () => {
        stopDue();
        stopActions();
      };
    },
  };
}

/** An older module may leave out the action's id. Whoever applies the action copes with that. */
function isPendingAction(action: Partial<PendingIntakeAction>): action is PendingIntakeAction {
  return Boolean(action.slotId && action.action);
}
