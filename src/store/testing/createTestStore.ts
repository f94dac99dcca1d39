import type { AppSnapshot } from '@/domain/records/snapshot';
import { createKalvioStore } from '../createKalvioStore';
import type { StoreServices } from '../storeContext';
import type { StoreData } from '../storeState';
import { createFakeServices } from './fakeServices';

export type TestStore = Awaited<ReturnType<typeof createTestStore>>;

/**
 * A store in local-only use that holds the given family, on a database of its own:
 *
 *     const { store, saved } = await createTestStore(aSnapshot({ medications: [aCourse()] }));
 *     await store.getState().deleteCourse('course_paracetamol');
 *     expect((await saved()).outbox).toMatchObject([{ operation: 'DELETE' }]);
 */
export async function createTestStore(
  snapshot: AppSnapshot,
  options: { state?: Partial<StoreData>; services?: Partial<StoreServices> } = {},
) {
  const services = { ...createFakeServices(), ...options.services };
  const store = createKalvioStore(services);
  store.setState({ initialized: true, authMode: 'local-only', snapshot, ...options.state });

  return {
    store,
    services,
    /** What a kill of the app would leave. */
    async saved(accountKey = 'local') {
      const [state, outbox] = await Promise.all([
        services.storage.loadAccountState(accountKey),
        services.storage.listOutbox(accountKey),
      ]);
      return { snapshot: state?.snapshot ?? null, outbox };
    },
    /** Starts the app again on what is saved. */
    async restart() {
      const restarted = createKalvioStore(services);
      await restarted.getState().bootstrap();
      return restarted;
    },
  };
}
