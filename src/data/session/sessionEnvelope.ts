import { parseJson } from '@/core/parseJson';
import { isPlainObject } from '@/data/wire/readJson';
import type { AuthSession, StoredSessionEnvelope } from './types';

/** Reads a stored entry; an earlier version of the app stored the bare session. */
export function parseStoredSessionEnvelope(text: string | null): StoredSessionEnvelope | null {
  const stored = parseJson(text);
  if (!isPlainObject(stored)) return null;
  if (stored.v === 3 && isValidAuthSession(stored.session))
    return envelope(stored.session, typeof stored.savedAtMs === 'number' ? stored.savedAtMs : 0);
  return isValidAuthSession(stored) ? envelope(stored, 0) : null;
}

/** Of one user's sessions the one that lasts longer, as every refresh extends it; of two users' the later saved. */
export function pickNewestEnvelope(
  first: StoredSessionEnvelope | null,
  second: StoredSessionEnvelope | null,
): StoredSessionEnvelope | null {
  if (!first || !second) return first ?? second;
  const isSameUser = first.session.userId === second.session.userId;
  const longer = isSameUser ? expiryOf(second) - expiryOf(first) : 0;
  return (longer || second.savedAtMs - first.savedAtMs) > 0 ? second : first;
}

/**
 * A profile that was fetched before a token refresh is saved after it: its older tokens, which the server
 * has replaced by then, must not come back with it.
 */
export function mergeSessionMonotonic(
  previous: StoredSessionEnvelope | null,
  session: AuthSession,
  savedAtMs: number = Date.now(),
): StoredSessionEnvelope {
  const merged = envelope(session, savedAtMs);
  const hasOlderTokens =
    previous?.session.userId === session.userId &&
    expiryOf(previous) > expiryOf(merged) &&
    previous.session.refreshToken !== session.refreshToken;
  if (!hasOlderTokens) return merged;
  const { accessToken, refreshToken, expiresAtEpochMs } = previous.session;
  return envelope(
    { ...session, accessToken, refreshToken, expiresAtEpochMs },
    Math.max(savedAtMs, previous.savedAtMs),
  );
}

/** Items of the secure store must stay small. */
export function stripLargeSessionFields(session: AuthSession): AuthSession {
  return { ...session, avatarBase64: '' };
}

function envelope(session: AuthSession, savedAtMs: number): StoredSessionEnvelope {
  return { v: 3, savedAtMs, session: stripLargeSessionFields(session) };
}

function expiryOf({ session }: StoredSessionEnvelope): number {
  return session.expiresAtEpochMs || 0;
}

function isValidAuthSession(value: unknown): value is AuthSession {
  return isPlainObject(value) && [value.userId, value.accessToken, value.refreshToken].every(isNonBlank);
}

function isNonBlank(value: unknown): boolean {
  return typeof value === 'string' && value.trim() !== '';
}
