import Constants from 'expo-constants';
import type { AppConstants } from './types';

export function readAppConstants(): AppConstants {
  const config = Constants.expoConfig;
  return {
    appVersion: config?.version ?? null,
    runtimeVersion: typeof config?.runtimeVersion === 'string' ? config.runtimeVersion : null,
    extra: config?.extra ?? {},
    executionEnvironment: Constants.executionEnvironment,
    appOwnership: Constants.appOwnership,
  };
}
