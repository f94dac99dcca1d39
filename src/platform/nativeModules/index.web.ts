import { browserPasskey } from './browserPasskey';
import type { KalvioAlarmModule, KalvioPasskeyModule, KalvioRuStorePushModule } from './types';

export { onNativeEvent } from './browserEvents';

export function getKalvioAlarm(): KalvioAlarmModule | null {
  return null;
}

export function getKalvioRuStorePush(): KalvioRuStorePushModule | null {
  return null;
}

export function getKalvioPasskey(): KalvioPasskeyModule | null {
  return typeof PublicKeyCredential === 'undefined' ? null : browserPasskey;
}
