/*
 * Turns a verified e-mail code into a session, then renews, lists and ends sessions. All routes
 * work on the same `data.sessions` that `signedIn` searches, so a session removed here is refused
 * at its next call. Refresh and logout find the session by the refresh token in the body; the
 * other session routes need a valid access token.
 */
import { readText } from '@/data/wire/readJson';
import { type Context, newAccessToken } from '../context';
import { addUser, randomId, type ServerData, type User } from '../data';
import { Refusal, type Routes } from '../routing';
import type { EmailCodes } from './emailCodes';

/** Signing in by e-mail code, and what happens to a session afterwards. */
export function sessionRoutes({ data, signedIn, startSession }: Context, codes: EmailCodes): Routes {
  return {
    'POST /v1/auth/email/start': ({ body }) => codes.send(body.email),

    'POST /v1/auth/email/verify-otp': ({ body }) =>
      startSession(userOfEmail(data, codes.verify(body.email, body.code), body.displayName), body.deviceName),

    'POST /v1/auth/token/refresh'({ body }) {
      const refreshToken = readText(body.refreshToken, '');
      const attemptId = readText(body.attemptId, '');
      const session = data.sessions.find(
        (other) =>
          other.refreshToken === refreshToken ||
          // The answer to this very attempt was lost on its way.
          (attemptId &&
            other.renewed?.refreshToken === refreshToken &&
            other.renewed.attemptId === attemptId),
      );
      if (!session) throw new Refusal(401, 'SESSION_ENDED', 'The session has ended. Please sign in again');
      // Only the current token is exchanged. If R1 with attempt A gives R2, then R1 with A again
      // finds the session through `renewed` and gets R2 once more, while R1 with attempt B gets a
      // 401. Using R2 overwrites `renewed`, and R1 is no longer accepted.
      if (session.refreshToken === refreshToken) {
        session.renewed = { refreshToken, attemptId };
        session.refreshToken = randomId('refresh');
        Object.assign(session, newAccessToken());
      }
      const { accessToken, expiresAtEpochMs } = session;
      return { accessToken, refreshToken: session.refreshToken, expiresAtEpochMs };
    },

    'POST /v1/auth/logout'({ body }) {
      data.sessions = data.sessions.filter(({ refreshToken }) => refreshToken !== body.refreshToken);
    },

    'GET /v1/auth/sessions'(call) {
      const { user } = signedIn(call);
      const own = data.sessions.filter(({ userId }) => userId === user.id);
      return {
        sessions: own.map(({ id, deviceName, createdAtEpochMs }) => ({ id, deviceName, createdAtEpochMs })),
      };
    },

    'DELETE /v1/auth/sessions/:id'(call) {
      const { user } = signedIn(call);
      // Both id and owner must match for a removal, so the id of somebody else's session changes
      // nothing.
      data.sessions = data.sessions.filter(({ id, userId }) => id !== call.path.id || userId !== user.id);
    },

    'POST /v1/auth/logout-all'(call) {
      const { user, session } = signedIn(call);
      const { keepCurrent, keepRefreshToken } = call.body;
      // The list holds everybody's sessions, so those of other users must be kept. A session can
      // also be spared by its refresh token alone, without `keepCurrent`.
      const isKept = (other: typeof session) =>
        other.userId !== user.id ||
        (keepCurrent === true && other === session) ||
        other.refreshToken === keepRefreshToken;
      const kept = data.sessions.filter(isKept);
      // Must be counted before the list is replaced, or the difference would be 0.
      const revokedSessions = data.sessions.length - kept.length;
      data.sessions = kept;
      if (!kept.includes(session)) return { revokedSessions };
      // Whoever had seen the old token cannot use it any more.
      Object.assign(session, newAccessToken());
      const { accessToken, expiresAtEpochMs } = session;
      return { revokedSessions, accessToken, expiresAtEpochMs };
    },
  };
}

/** The first sign-in makes the account. */
export function userOfEmail(data: ServerData, email: string, displayName: unknown = ''): User {
  // The display name counts only for a new account; an existing one keeps its own.
  return (
    data.users.find((user) => user.email === email) ??
    addUser(data, { email, emailVerified: true, displayName: readText(displayName, '').trim() })
  );
}
