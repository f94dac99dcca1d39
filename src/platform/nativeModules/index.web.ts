import type { KalvioAlarmModule, KalvioPasskeyModule, KalvioRuStorePushModule } from './types';

export { onNativeEvent } from './events.web';

export function getKalvioAlarm(): KalvioAlarmModule | null {
  return null;
}

export function getKalvioRuStorePush(): KalvioRuStorePushModule | null {
  return null;
}

export function getKalvioPasskey(): KalvioPasskeyModule | null {
  return null;
}
