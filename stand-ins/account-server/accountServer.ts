import type { SessionResponse } from '@/data/server/types';
import { createEmailCodes, normalizeEmail } from './accounts/emailCodes';
import { sessionRoutes, userOfEmail } from './accounts/sessionRoutes';
import { createContext } from './context';
import { createServerData, type ServerData } from './data';
import { createRouter } from './routing';
import { syncRoutes } from './sync/routes';

export interface AccountServerOptions {
  /** What an earlier run has left. */
  data?: ServerData;
  origin?: string;
  /** False: like a server that only exchanges whole families. */
  hasDeltaSync?: boolean;
  log?: (line: string) => void;
}

export interface AccountServer {
  handle(request: Request): Promise<Response>;
  data: ServerData;
  /** The code that was last "sent" to the address. */
  codeFor(email: string): string | undefined;
  /** Signs in without a request; the first time it makes the account. */
  signIn(email: string, deviceName?: string): SessionResponse;
  /** Refuses every access token given until now, as after an hour. */
  expireAccessTokens(): void;
}

export function createAccountServer({
  data = createServerData(),
  origin = 'http://localhost:8787',
  hasDeltaSync = true,
  log = () => {},
}: AccountServerOptions = {}): AccountServer {
  const context = createContext(data, { origin, hasDeltaSync, log });
  const codes = createEmailCodes(log);
  return {
    data,
    handle: createRouter({
      ...sessionRoutes(context, codes),
      ...syncRoutes(context),
    }),
    codeFor: codes.codeFor,
    signIn: (email, deviceName) => context.startSession(userOfEmail(data, normalizeEmail(email)), deviceName),
    expireAccessTokens() {
      for (const session of data.sessions) session.expiresAtEpochMs = 0;
    },
  };
}
