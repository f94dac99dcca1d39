import { createLocalStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { createKalvioStore } from '../createKalvioStore';
import type { StoreServices } from '../storeContext';
import type { StoreData } from '../storeState';
import { createMemorySecureStorage } from './memorySecureStorage';
import { createSilentNotifications } from './silentNotifications';

interface TestStoreOptions {
  /** Members that shall differ from local-only use. */
  state?: Partial<StoreData>;
  /** Members of services to replace: `server: { getMe: async () => answer }`. */
  server?: Partial<StoreServices['server']>;
  notifications?: Partial<StoreServices['notifications']>;
}

const withoutNetwork = async () => {
  throw new Error('No network');
};

/**
 * A store in local-only use that holds the given family, on the real database engine, emptied, in memory:
 *
 *     const { store, saved } = await createTestStore(aSnapshot({ medications: [aCourse()] }));
 *     await store.getState().deleteCourse('course_paracetamol');
 *     expect((await saved()).outbox).toMatchObject([{ operation: 'DELETE' }]);
 *
 * There is one database: a second test store in the same test takes it over. To make a service fail, use
 * `vi.spyOn(services.storage, 'saveChanges')`.
 */
export async function createTestStore(
  snapshot: AppSnapshot,
  { state, server, notifications }: TestStoreOptions = {},
) {
  const services: StoreServices = {
    storage: createLocalStorageAdapter(),
    secureStorage: createMemorySecureStorage(),
    server: { ...new KalvioApiClient('http://server.test', withoutNetwork), ...server },
    notifications: { ...createSilentNotifications(), ...notifications },
  };
  await services.storage.wipeAndRotateStorage('local');
  const store = createKalvioStore(services);
  store.setState({ initialized: true, authMode: 'local-only', snapshot, ...state });

  return {
    store,
    services,
    /** What a kill of the app would leave. */
    async saved(accountKey = 'local') {
      const [account, outbox] = await Promise.all([
        services.storage.loadAccountState(accountKey),
        services.storage.listOutbox(accountKey),
      ]);
      return { snapshot: account?.snapshot ?? null, outbox };
    },
    /** Starts the app again on what is saved. */
    async restart() {
      const restarted = createKalvioStore(services);
      await restarted.getState().bootstrap();
      return restarted;
    },
  };
}
