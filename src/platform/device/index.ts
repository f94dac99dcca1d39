import * as Device from 'expo-device';
import type { DeviceNames } from './types';

export function getDeviceNames(): DeviceNames {
  return { brand: Device.brand, model: Device.modelName };
}
