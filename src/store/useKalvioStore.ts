import { localStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import { kalvioApi } from '@/data/server/kalvioApi';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { notificationAdapter } from '@/notifications/notificationAdapter';
import { createKalvioStore } from './createKalvioStore';

/** The app's one state. Components select single members of it, other code reads it with `getState`. */
export const useKalvioStore = createKalvioStore({
  storage: localStorageAdapter,
  secureStorage: secureSessionStorage,
  server: kalvioApi,
  notifications: notificationAdapter,
});
