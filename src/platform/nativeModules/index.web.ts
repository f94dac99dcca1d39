import { secureStore } from '../secureStore';
import { startBrowserAlarm } from './browserAlarm/browserAlarm';
import { browserPasskey } from './browserPasskey';
import type { KalvioAlarmModule, KalvioPasskeyModule, KalvioRuStorePushModule } from './types';

export { onNativeEvent } from './browserEvents';

export const alarmsNeedOpenPage: boolean = true;

let alarmModule: KalvioAlarmModule | undefined;

/** Runs from the first call on. Code that runs without a page, as tests do, has no alarm module. */
export function getKalvioAlarm(): KalvioAlarmModule | null {
  if (typeof document === 'undefined') return null;
  alarmModule ??= startBrowserAlarm(secureStore);
  return alarmModule;
}

export function getKalvioRuStorePush(): KalvioRuStorePushModule | null {
  return null;
}

export function getKalvioPasskey(): KalvioPasskeyModule | null {
  return typeof PublicKeyCredential === 'undefined' ? null : browserPasskey;
}
