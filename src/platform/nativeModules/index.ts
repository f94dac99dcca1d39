import { requireOptionalNativeModule } from 'expo';
import { DeviceEventEmitter } from 'react-native';
import type {
  KalvioAlarmModule,
  KalvioPasskeyModule,
  KalvioRuStorePushModule,
  NativeEventName,
} from './types';

export const alarmsNeedOpenPage: boolean = false;

// Each answers null in a build without the module.

export function getKalvioAlarm(): KalvioAlarmModule | null {
  return requireOptionalNativeModule<KalvioAlarmModule>('KalvioAlarm');
}

export function getKalvioRuStorePush(): KalvioRuStorePushModule | null {
  return requireOptionalNativeModule<KalvioRuStorePushModule>('KalvioRuStorePush');
}

export function getKalvioPasskey(): KalvioPasskeyModule | null {
  return requireOptionalNativeModule<KalvioPasskeyModule>('KalvioPasskey');
}

/** Listens on the channel of the native modules, whether or not one is present, until the returned function is called. */
export function onNativeEvent(name: NativeEventName, listener: (payload: string) => void): () => void {
  const subscription = DeviceEventEmitter.addListener(name, listener);
  return () => subscription.remove();
}
