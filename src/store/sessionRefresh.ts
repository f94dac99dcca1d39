import { generateClientUuid } from '@/core/ids';
import { logger } from '@/core/logger';
import type { AuthInterceptor } from '@/data/server/types';
import type { AuthSession } from '@/data/session/types';
import type { StoreServices } from './storeContext';
import { storeText } from './storeHelpers';
import type { StoreGet, StoreSet, StoreState } from './storeState';

export const DEVICE_NAME = 'Kalvio android';

/** A token is renewed while it can still be used. */
const RENEW_BEFORE_EXPIRY_MS = 60_000;

export type SessionRefreshResult =
  | { ok: true; session: AuthSession }
  | { ok: false; kind: 'network' | 'auth_expired' | 'other'; message: string };

export interface SessionRefresh {
  /**
   * Renews the access token when it is about to expire, or at once with `force`. There is one renewal at a time:
   * whoever asks meanwhile gets its result. Who names the token that failed him gets the session without another
   * renewal when that token has been replaced already.
   */
  refreshSessionSingleFlight(options?: {
    force?: boolean;
    failedAccessToken?: string;
  }): Promise<SessionRefreshResult>;
  /** To be called when a user signs in or out: nothing of the former session counts any longer. */
  forgetFormerSession(): void;
  /** What the server client asks of the session. */
  authInterceptor: AuthInterceptor;
}

interface Surroundings extends Pick<StoreServices, 'server' | 'secureStorage'> {
  get: StoreGet;
  set: StoreSet;
  subscribe(listener: (state: StoreState, previous: StoreState) => void): unknown;
  currentSessionEpoch(): number;
}

export function createSessionRefresh({
  get,
  set,
  subscribe,
  server,
  secureStorage,
  currentSessionEpoch,
}: Surroundings): SessionRefresh {
  let inFlight: Promise<SessionRefreshResult> | null = null;
  /** Survives network failures: the server may have renewed the token although its answer was lost. */
  let attempt: { refreshToken: string; attemptId: string } | null = null;
  /** The access tokens that the present session has had. */
  const heldTokens = new Set<string>();
  subscribe(({ session }, previous) => {
    if (session && session !== previous.session) heldTokens.add(session.accessToken);
  });

  function refreshSessionSingleFlight({
    force = false,
    failedAccessToken = '',
  } = {}): Promise<SessionRefreshResult> {
    if (inFlight) return inFlight;
    const { session } = get();
    if (!session) return Promise.resolve(failure('No active session'));
    if (!session.refreshToken) return Promise.resolve(failure('No active refresh token'));
    const wasReplaced = failedAccessToken && failedAccessToken !== session.accessToken;
    if (wasReplaced || (!force && session.expiresAtEpochMs > 0 && !isExpiringSoon(session))) {
      return Promise.resolve({ ok: true, session });
    }
    const running = refresh(session).finally(() => {
      if (inFlight === running) inFlight = null;
    });
    inFlight = running;
    return running;
  }

  async function refresh({ userId, refreshToken }: AuthSession): Promise<SessionRefreshResult> {
    const epoch = currentSessionEpoch();
    if (attempt?.refreshToken !== refreshToken) {
      attempt = { refreshToken, attemptId: `ref_${generateClientUuid().replaceAll('-', '')}` };
    }
    const ownAttempt = attempt;
    const answer = await server.refreshToken(refreshToken, DEVICE_NAME, ownAttempt.attemptId);

    const isCurrent = () => epoch === currentSessionEpoch();
    const isUnanswered = !answer.ok && answer.kind === 'network' && isCurrent();
    if (!isUnanswered && attempt === ownAttempt) attempt = null;
    if (!isCurrent()) return failure('Session epoch changed during refresh');
    if (!answer.ok) {
      if (answer.kind === 'network') return failure(answer.message, 'network');
      if (answer.status !== 401) return failure(answer.message);
      set({ syncStatus: 'auth_expired', syncError: storeText('main.sessionExpiredSync') });
      return failure(answer.message, 'auth_expired');
    }

    const renew = (session: AuthSession): AuthSession => ({
      ...session,
      authMode: 'bearer',
      accessToken: answer.data.accessToken || session.accessToken,
      refreshToken: answer.data.refreshToken || session.refreshToken,
      expiresAtEpochMs: answer.data.expiresAtEpochMs,
    });
    const before = get().session;
    if (before?.userId !== userId) return failure('Session changed during refresh');
    // The server has replaced the old tokens, so the new ones count even when they cannot be stored.
    await secureStorage.saveSession(renew(before)).catch((error) => {
      logger.warn('Session', `Renewed tokens could not be stored: ${error}`);
    });
    if (!isCurrent()) return failure('Session epoch changed during refresh');
    const { session: held, syncStatus } = get();
    if (held?.userId !== userId) return failure('Session changed during refresh');
    const session = renew(held);
    set(syncStatus === 'auth_expired' ? { session, syncStatus: 'idle', syncError: null } : { session });
    return { ok: true, session };
  }

  return {
    refreshSessionSingleFlight,

    forgetFormerSession() {
      inFlight = null;
      attempt = null;
      heldTokens.clear();
    },

    authInterceptor: {
      isAccessTokenExpiringSoon() {
        const { session } = get();
        return session?.authMode === 'bearer' && session.expiresAtEpochMs > 0 && isExpiringSoon(session);
      },
      async refreshAccessToken(failedAccessToken) {
        // A request of the user before this one must not be repeated in this one's name.
        const isPresent = failedAccessToken === get().session?.accessToken;
        if (failedAccessToken && !isPresent && !heldTokens.has(failedAccessToken)) return null;
        const result = await refreshSessionSingleFlight({ force: !!failedAccessToken, failedAccessToken });
        return result.ok ? result.session.accessToken : null;
      },
    },
  };
}

function isExpiringSoon({ expiresAtEpochMs }: AuthSession): boolean {
  return Date.now() > expiresAtEpochMs - RENEW_BEFORE_EXPIRY_MS;
}

function failure(
  message: string,
  kind: 'network' | 'auth_expired' | 'other' = 'other',
): SessionRefreshResult {
  return { ok: false, kind, message };
}
