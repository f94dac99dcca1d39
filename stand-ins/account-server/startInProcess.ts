import { KalvioApiClient } from '@/data/server/kalvioApi';
import { type AccountServerOptions, createAccountServer } from './accountServer';

/** A server in the test's own process, without a port, and the app's own client of it. */
export function startInProcess(options: AccountServerOptions = {}) {
  const server = createAccountServer(options);
  const send = (url: string, init?: RequestInit) => server.handle(new Request(url, init));
  return { server, send, client: new KalvioApiClient('http://server.test', send) };
}
