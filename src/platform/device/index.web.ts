import type { DeviceNames } from './types';

export function getDeviceNames(): DeviceNames {
  return { brand: null, model: null };
}
