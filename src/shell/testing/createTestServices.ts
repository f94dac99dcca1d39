import type { AppSnapshot } from '@/domain/records/snapshot';
import type { NotificationAdapter } from '@/notifications/types';
import type { StoreData } from '@/store/storeState';
import { createTestStore } from '@/store/testing/createTestStore';
import type { ShellServices } from '../shellServices';

/** The shell's services around a test store that holds the family. */
export async function createTestServices(
  snapshot: AppSnapshot,
  options: { state?: Partial<StoreData>; notifications?: Partial<NotificationAdapter> } = {},
) {
  const test = await createTestStore(snapshot, options);
  const services: ShellServices = {
    getState: test.store.getState,
    notifications: test.services.notifications,
    preferences: test.services.secureStorage,
  };
  return { ...test, services };
}
