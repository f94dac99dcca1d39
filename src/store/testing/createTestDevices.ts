import { createLocalStorageAdapter } from '@/data/localDatabase/localStorageAdapter';
import type { LocalStorageAdapter } from '@/data/localDatabase/types';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { mapSessionResponse } from '@/data/session/mapSessionResponse';
import type { ReminderAlarm } from '@/notifications/types';
import {
  type AccountServerOptions,
  createAccountServer,
} from '../../../stand-ins/account-server/accountServer';
import { createKalvioStore } from '../createKalvioStore';
import { accessTokenOf } from '../storeHelpers';
import type { StoreActions, StoreGet } from '../storeState';
import { createMemorySecureStorage } from './memorySecureStorage';
import { createSilentNotifications } from './silentNotifications';

/** "loses answers": requests reach the server, and nothing comes back, or not every third time. */
type Network = 'works' | 'is away' | 'loses answers' | 'loses every third answer';

/**
 * Several devices with one account server, all in the test's process:
 *
 *     const { startDevice } = await createTestDevices();
 *     const phone = await startDevice('anna@example.org');
 *     const tablet = await startDevice('anna@example.org');
 *     await phone.act((store) => store.addShoppingItem(item));
 *     await phone.synchronise();
 *     await tablet.synchronise();
 */
export async function createTestDevices(options: AccountServerOptions = {}) {
  const server = createAccountServer(options);
  const storage = createLocalStorageAdapter();
  await storage.wipeAndRotateStorage('local');
  let deviceCount = 0;

  /** Without an address nobody is signed in at first. */
  async function startDevice(email?: string) {
    const network: { state: Network; requests: string[]; lostOnce: string | null } = {
      state: 'works',
      requests: [],
      /** The path whose next answer does not come back. */
      lostOnce: null,
    };
    const secureStorage = createMemorySecureStorage();
    let alarms: ReminderAlarm[] = [];
    deviceCount += 1;
    const device = `device${deviceCount}`;
    let kill = () => {};

    function start() {
      kill();
      let isKilled = false;
      kill = () => {
        isKilled = true;
      };
      /** A killed app does nothing more. */
      const whileAlive = <Result>(work: () => Promise<Result>) =>
        isKilled ? new Promise<Result>(() => {}) : work();
      return createKalvioStore({
        storage: ownPartOf(storage, device, whileAlive),
        secureStorage: {
          ...secureStorage,
          saveSession: (session) => whileAlive(() => secureStorage.saveSession(session)),
          savePreference: (key, value) => whileAlive(() => secureStorage.savePreference(key, value)),
        },
        server: new KalvioApiClient('http://server.test', (url, init) =>
          whileAlive(async () => {
            if (network.state === 'is away') throw new Error('No network');
            const { pathname } = new URL(url);
            network.requests.push(`${init.method} ${pathname}`);
            const answer = await server.handle(new Request(url, init));
            const isLost =
              network.state === 'loses answers' ||
              (network.state === 'loses every third answer' && network.requests.length % 3 === 0) ||
              network.lostOnce === pathname;
            if (network.lostOnce === pathname) network.lostOnce = null;
            if (isLost) throw new Error('Interrupted');
            return whileAlive(async () => answer);
          }),
        ),
        notifications: {
          ...createSilentNotifications(),
          async syncScheduledAlarms(planned) {
            if (!isKilled) alarms = [...planned];
            return planned.length;
          },
        },
      });
    }

    let store = start();
    const signIn = (address: string) =>
      store.getState().setAuthenticatedSession(mapSessionResponse(server.signIn(address)));
    if (email) await signIn(email);

    return {
      network,
      signIn,
      state: () => store.getState(),
      /** The alarms that the phone has now, which outlive the app. */
      alarms: () => alarms,
      act: <Result>(action: (actions: StoreActions) => Result) => action(store.getState()),
      /** Ends when nothing waits any more, or the server cannot be reached. */
      async synchronise() {
        for (let tries = 0; tries < 50; tries++) {
          await store.getState().syncNow();
          const { syncStatus, outbox } = store.getState();
          if (syncStatus !== 'syncing' && (syncStatus !== 'synced' || outbox.length === 0)) return;
          await new Promise((resolve) => setTimeout(resolve, 1));
        }
        throw new Error('The synchronisation does not come to an end');
      },
      /** Kills the app and starts it again. */
      async restart() {
        store = start();
        await store.getState().bootstrap();
      },
    };
  }

  const api = new KalvioApiClient('http://server.test', (url, init) => server.handle(new Request(url, init)));

  return {
    server,
    startDevice,
    /** Gives the code of an invitation, a general one unless it names the member. */
    async inviteFrom(device: { state: StoreGet }, role = 'MEMBER', memberId?: string): Promise<string> {
      const invite = await api.createFamilyInvite(accessTokenOf(device.state()) ?? '', role, memberId);
      if (!invite.ok) throw new Error(invite.message);
      return invite.data.token;
    },
  };
}

export type TestDevice = Awaited<ReturnType<Awaited<ReturnType<typeof createTestDevices>>['startDevice']>>;

/** The devices share a database: each one's accounts bear its name there. Signing out clears only the account. */
function ownPartOf(
  storage: LocalStorageAdapter,
  device: string,
  whileAlive: <Result>(work: () => Promise<Result>) => Promise<Result>,
): LocalStorageAdapter {
  const own = (accountId: string) => `${device}/${accountId}`;
  return {
    ...storage,
    loadAccountState: (accountId) => whileAlive(() => storage.loadAccountState(own(accountId))),
    readSavedAtMs: (accountId) => whileAlive(() => storage.readSavedAtMs(own(accountId))),
    saveAccountState: (accountId, state) => whileAlive(() => storage.saveAccountState(own(accountId), state)),
    listOutbox: (accountId) => whileAlive(() => storage.listOutbox(own(accountId))),
    saveChanges: (accountId, mutations, state) =>
      whileAlive(() => storage.saveChanges(own(accountId), mutations, state)),
    removeOutboxIds: (accountId, ids) => whileAlive(() => storage.removeOutboxIds(own(accountId), ids)),
    wipeAndRotateStorage: (accountId) => whileAlive(() => storage.clearAccount(own(accountId))),
  };
}
