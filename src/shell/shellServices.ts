import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import type { SecureSessionStorage } from '@/data/session/types';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import type { NotificationAdapter } from '@/notifications/types';
import type { StoreGet } from '@/store/storeState';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What the shell ties together. Tests hand in their own. */
export interface ShellServices {
  getState: StoreGet;
  notifications: NotificationAdapter;
  preferences: Pick<SecureSessionStorage, 'readPreference' | 'savePreference'>;
}

export const appServices: ShellServices = {
  getState: useKalvioStore.getState,
  notifications: notificationAdapter,
  preferences: secureSessionStorage,
};
