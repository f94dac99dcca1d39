import { logger } from '@/core/logger';
import { tCore } from '@/core/texts';
import type { ApiFailure, ApiResult, AuthInterceptor, RenewedTokens } from '@/data/server/types';
import { createRefreshAttempts } from '@/data/session/refreshAttempts';
import type { AuthSession } from '@/data/session/types';
import type { StoreServices } from '../storeContext';
import { storeText } from '../storeHelpers';
import type { StoreGet, StoreSet, StoreState } from '../storeState';

export const DEVICE_NAME = 'Kalvio android';

/** A token is renewed while it can still be used. */
const RENEW_BEFORE_EXPIRY_MS = 60_000;
/** What a gateway says when the server's answer did not reach it. */
const GATEWAY_FAILURES = [502, 504];
/** How a server refuses a token. Every other failure only says that it can't renew it just now. */
const REFUSALS = [400, 401, 403];

export type SessionRefreshResult =
  | { ok: true; session: AuthSession }
  | { ok: false; kind: 'network' | 'auth_expired' | 'other'; message: string };

export interface SessionRefresh {
  /**
   * Renews the access token when it is about to expire, or at once with `force`. A session has one renewal at a
   * time: whoever asks meanwhile gets its result. Who names the token that failed him gets the session without
   * another renewal when that token has been replaced already.
   */
  refreshSessionSingleFlight(options?: {
    force?: boolean;
    failedAccessToken?: string;
  }): Promise<SessionRefreshResult>;
  /** To be called when a user signs in or out: nothing of the former session counts any longer. */
  forgetFormerSession(): void;
  /** Takes an unanswered renewal, and with it its token, out of the secure store. */
  eraseRefreshAttempt(): Promise<void>;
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
  let inFlight: { refreshToken: string; result: Promise<SessionRefreshResult> } | null = null;
  const attempts = createRefreshAttempts(secureStorage);
  /** The access tokens that the present session has had. */
  const heldTokens = new Set<string>();
  subscribe(({ session }, previous) => {
    if (session && session !== previous.session) heldTokens.add(session.accessToken);
  });

  function refreshSessionSingleFlight({
    force = false,
    failedAccessToken = '',
  } = {}): Promise<SessionRefreshResult> {
    const { session } = get();
    if (!session) return Promise.resolve(failure('No active session'));
    if (!session.refreshToken) return Promise.resolve(failure('No active refresh token'));
    if (inFlight?.refreshToken === session.refreshToken) return inFlight.result;
    const wasReplaced = failedAccessToken && failedAccessToken !== session.accessToken;
    if (wasReplaced || (!force && session.expiresAtEpochMs > 0 && !isExpiringSoon(session))) {
      return Promise.resolve({ ok: true, session });
    }
    const result = refresh(session).finally(() => {
      if (inFlight?.result === result) inFlight = null;
    });
    inFlight = { refreshToken: session.refreshToken, result };
    return result;
  }

  async function refresh({ userId, refreshToken }: AuthSession): Promise<SessionRefreshResult> {
    const epoch = currentSessionEpoch();
    /** The session as it is after a wait, unless another has taken its place. */
    const stillHeld = (): SessionRefreshResult => {
      if (epoch !== currentSessionEpoch()) return failure('Session epoch changed during refresh');
      const { session } = get();
      const isSame = session?.userId === userId && session.refreshToken === refreshToken;
      return isSame ? { ok: true, session } : failure('Session changed during refresh');
    };

    const attemptId = await attempts.begin(refreshToken);
    const asking = stillHeld();
    if (!asking.ok) return asking;
    const answer = withTokens(await server.refreshToken(refreshToken, DEVICE_NAME, attemptId));
    if (!answer.ok && !mayHaveBeenRenewed(answer)) await attempts.end(refreshToken);
    const before = stillHeld();
    if (!before.ok) return before;
    if (!answer.ok) {
      const isRefused = answer.kind === 'server' && REFUSALS.includes(answer.status);
      if (!isRefused) return failure(answer.message, 'network');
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
    // The server has replaced the old tokens, so the new ones count even when they cannot be stored. The attempt
    // then stays open, for the next start to fetch them again.
    await secureStorage.saveSession(renew(before.session)).then(
      () => attempts.end(refreshToken),
      (error) => logger.warn('Session', `Renewed tokens could not be stored: ${error}`),
    );
    const held = stillHeld();
    if (!held.ok) return held;
    const session = renew(held.session);
    const wasExpired = get().syncStatus === 'auth_expired';
    set(wasExpired ? { session, syncStatus: 'idle', syncError: null } : { session });
    return { ok: true, session };
  }

  /** A request of the user before this one must not be sent in this one's name. */
  function isFormerUsers(accessToken: string | undefined): boolean {
    return !!accessToken && accessToken !== get().session?.accessToken && !heldTokens.has(accessToken);
  }

  return {
    refreshSessionSingleFlight,

    forgetFormerSession() {
      inFlight = null;
      heldTokens.clear();
    },

    eraseRefreshAttempt: () => attempts.end(),

    authInterceptor: {
      isAccessTokenExpiringSoon(accessToken) {
        if (isFormerUsers(accessToken)) return false;
        const { session } = get();
        return session?.authMode === 'bearer' && session.expiresAtEpochMs > 0 && isExpiringSoon(session);
      },
      async refreshAccessToken(failedAccessToken) {
        if (isFormerUsers(failedAccessToken)) return null;
        const result = await refreshSessionSingleFlight({ force: !!failedAccessToken, failedAccessToken });
        // Without a token the request would end with its own 401, as if the session had been refused.
        if (!result.ok && result.kind === 'network') throw new Error(result.message);
        return result.ok ? result.session.accessToken : null;
      },
    },
  };
}

/** An answer that holds none of what was asked for comes from somewhere on the way, such as a hotel's network. */
function withTokens(answer: ApiResult<RenewedTokens>): ApiResult<RenewedTokens> {
  if (!answer.ok || answer.data.accessToken || answer.data.expiresAtEpochMs) return answer;
  return { ok: false, kind: 'network', message: tCore('api.interruptedResponse', { ns: 'platform' }) };
}

/** The server may have renewed the token although its answer was lost. */
function mayHaveBeenRenewed(answer: ApiFailure): boolean {
  return answer.kind === 'network' || GATEWAY_FAILURES.includes(answer.status);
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
