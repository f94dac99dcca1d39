import { appConfig, isDevSandboxHost } from '@/core/appConfig';
import { appState } from '@/platform/appState';
import { getKalvioAlarm, getKalvioRuStorePush, onNativeEvent } from '@/platform/nativeModules';
import { notifications } from '@/platform/notifications';
import { permissions } from '@/platform/permissions';

/** What the adapter reaches outside itself. */
export const thisDevice = {
  findAlarmModule: getKalvioAlarm,
  findRuStorePush: getKalvioRuStorePush,
  onNativeEvent,
  notifications,
  permissions,
  appState,
  /** The development host has neither our sound files nor a push token of ours. */
  isSandbox: isDevSandboxHost,
  distributionChannel: appConfig.distributionChannel,
};

export type Device = typeof thisDevice;
