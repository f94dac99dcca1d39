/*
 * Builds the object through which groups of routes share the data, the server's settings and the
 * handling of sessions. `startSession` adds a session to the data, and `signedIn` later finds it
 * by the access token in the Authorization header. Tokens come from `newAccessToken`, which the
 * session routes use too, so first and renewed tokens last equally long.
 */
import type { SessionResponse } from '@/data/server/types';
import { readText } from '@/data/wire/readJson';
import { randomId, type ServerData, type Session, type User } from './data';
import { type Call, Refusal } from './routing';

/** What every group of routes gets. */
export interface Context {
  data: ServerData;
  /** The server's own address, which stands in links. */
  origin: string;
  hasDeltaSync: boolean;
  offersUpdate: boolean;
  /** Tells whoever started the server. */
  log: (line: string) => void;
  /** Who asks; a 401 when nobody is signed in. */
  signedIn(call: Call): { user: User; session: Session };
  startSession(user: User, deviceName: unknown): SessionResponse;
}

const ACCESS_TOKEN_MS = 3_600_000;

export function createContext(
  data: ServerData,
  settings: Pick<Context, 'origin' | 'hasDeltaSync' | 'offersUpdate' | 'log'>,
): Context {
  return {
    ...settings,
    data,

    signedIn({ request }) {
      // Without a Bearer header the token is undefined, which equals no stored token, so the call
      // ends in the 401 below.
      const token = /^Bearer (.+)$/.exec(request.headers.get('Authorization') ?? '')?.[1];
      const session = data.sessions.find(({ accessToken }) => accessToken === token);
      const user = data.users.find(({ id }) => id === session?.userId);
      // A token is already refused in the very millisecond it expires. The session stays in the
      // list, so its refresh token can still renew it.
      if (!session || !user || session.expiresAtEpochMs <= Date.now())
        throw new Refusal(401, 'UNAUTHORIZED', 'Please sign in');
      // These are the stored objects, not copies; routes change the data by changing them.
      return { user, session };
    },

    startSession(user, deviceName) {
      const session: Session = {
        id: randomId('session'),
        userId: user.id,
        deviceName: readText(deviceName, 'Kalvio'),
        createdAtEpochMs: Date.now(),
        refreshToken: randomId('refresh'),
        ...newAccessToken(),
      };
      data.sessions.push(session);
      return toSessionResponse(user, session);
    },
  };
}

export function newAccessToken(): Pick<Session, 'accessToken' | 'expiresAtEpochMs'> {
  // Token and expiry are made together, so that a renewal which copies both never leaves a new
  // token with an old expiry.
  return { accessToken: randomId('access'), expiresAtEpochMs: Date.now() + ACCESS_TOKEN_MS };
}

function toSessionResponse(user: User, session: Session): SessionResponse {
  const { id, accessToken, refreshToken, expiresAtEpochMs } = session;
  return {
    user: {
      id: user.id,
      email: user.email,
      displayName: user.displayName,
      emailVerified: user.emailVerified,
      avatarBase64: user.avatarBase64,
      isSupporter: false,
      supporterUntilEpochMs: null,
      aiOcrConfigured: false,
    },
    authMode: 'bearer',
    sessionId: id,
    accessToken,
    refreshToken,
    expiresAtEpochMs,
    sharedDevice: false,
    serverTimeEpochMs: Date.now(),
    hasPasskey: user.passkeys.length > 0,
    passkeyCount: user.passkeys.length,
  };
}
