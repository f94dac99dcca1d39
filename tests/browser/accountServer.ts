import type { RunningAccountServer } from '../../stand-ins/account-server/startAccountServer';
import { test as base } from './test';

/** Where the test build asks for its account server; see `tools/buildWeb.mjs`. */
const ADDRESS = 'http://server.localhost';

interface Fixtures {
  /** The account server that the app talks to. The tests of a worker share it, so each has people of its own. */
  server: RunningAccountServer;
}

export const test = base.extend<object, Fixtures>({
  server: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names of the fixtures from the pattern.
    async ({}, use) => {
      const { loadModule } = await import('../../stand-ins/account-server/loadModule.mjs');
      const { startAccountServer } = await loadModule('/stand-ins/account-server/startAccountServer.ts');
      const server: RunningAccountServer = await startAccountServer({ origin: ADDRESS });
      await use(server);
      await server.close();
    },
    { scope: 'worker' },
  ],
  launchOptions: [
    async ({ launchOptions, server }, use) => {
      const { hostname, host } = new URL(server.url);
      const mapping = `MAP ${new URL(ADDRESS).hostname} ${host.replace(hostname, '127.0.0.1')}`;
      await use({
        ...launchOptions,
        args: [...(launchOptions.args ?? []), `--host-resolver-rules=${mapping}`],
      });
    },
    { scope: 'worker' },
  ],
});
