import * as ExpoSecureStore from 'expo-secure-store';
import type { SecureStore } from './types';

const options = { keychainAccessible: ExpoSecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

export const hasKeystore: boolean = true;

export const secureStore: SecureStore = {
  get: (name) => ExpoSecureStore.getItemAsync(name, options),
  set: (name, value) => ExpoSecureStore.setItemAsync(name, value, options),
  delete: (name) => ExpoSecureStore.deleteItemAsync(name, options),
};
