import type { SessionResponse } from '@/data/server/types';
import { accountRoutes } from './accounts/accountRoutes';
import { createEmailCodes, normalizeEmail } from './accounts/emailCodes';
import { passkeyRoutes } from './accounts/passkeyRoutes';
import { sessionRoutes, userOfEmail } from './accounts/sessionRoutes';
import { socialRoutes } from './accounts/socialRoutes';
import { createContext } from './context';
import { createServerData, type ServerData } from './data';
import { reminderRoutes } from './family/reminders';
import { familyRoutes } from './family/routes';
import { medicineRoutes } from './medicineRoutes';
import { publicRoutes } from './publicRoutes';
import { pushRoutes } from './pushRoutes';
import { createRouter } from './routing';
import { syncRoutes } from './sync/routes';

export interface AccountServerOptions {
  /** What an earlier run has left. */
  data?: ServerData;
  origin?: string;
  /** False: like a server that only exchanges whole families. */
  hasDeltaSync?: boolean;
  /** True: the release file names a newer version of the app, with a package that only looks like one. */
  offersUpdate?: boolean;
  log?: (line: string) => void;
}

export interface AccountServer {
  handle(request: Request): Promise<Response>;
  data: ServerData;
  /** The code that was last "sent" to the address. */
  codeFor(email: string): string | undefined;
  /** Refuses every code "sent" until now, as after ten minutes. */
  expireCodes(): void;
  /** Signs in without a request; the first time it makes the account. */
  signIn(email: string, deviceName?: string): SessionResponse;
  /** Refuses every access token given until now, as after an hour. */
  expireAccessTokens(): void;
}

export function createAccountServer({
  data = createServerData(),
  origin = 'http://localhost:8787',
  hasDeltaSync = true,
  offersUpdate = false,
  log = () => {},
}: AccountServerOptions = {}): AccountServer {
  const context = createContext(data, { origin, hasDeltaSync, offersUpdate, log });
  const codes = createEmailCodes(log);
  return {
    data,
    handle: createRouter({
      ...sessionRoutes(context, codes),
      ...accountRoutes(context, codes),
      ...socialRoutes(context),
      ...passkeyRoutes(context),
      ...syncRoutes(context),
      ...familyRoutes(context),
      ...reminderRoutes(context),
      ...medicineRoutes(context),
      ...pushRoutes(context),
      ...publicRoutes(context),
    }),
    codeFor: codes.codeFor,
    expireCodes: codes.expire,
    signIn: (email, deviceName) => context.startSession(userOfEmail(data, normalizeEmail(email)), deviceName),
    expireAccessTokens() {
      for (const session of data.sessions) session.expiresAtEpochMs = 0;
    },
  };
}
