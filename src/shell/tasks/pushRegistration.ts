import { inBackground } from '@/store/inBackground';
import type { ShellServices } from '../shellServices';
import { endAll } from './onForeground';

const REGISTER_AFTER_MS = 600;

/** Tells the server where to push to, while somebody is signed in. */
export function startPushRegistration({ getState, notifications }: ShellServices): () => void {
  const timer = setTimeout(() => inBackground(() => getState().registerDevicePushToken()), REGISTER_AFTER_MS);
  return endAll(
    () => clearTimeout(timer),
    notifications.subscribePushTokenRefresh((token) =>
      inBackground(() => getState().registerDevicePushToken(token)),
    ),
  );
}
