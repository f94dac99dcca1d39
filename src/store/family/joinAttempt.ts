import { parseJson } from '@/core/parseJson';
import type { SecureSessionStorage } from '@/data/session/types';
import { JOIN_ATTEMPT_PREF_KEY } from '../storeHelpers';

/**
 * An invitation that the user has accepted, until the server's answer is here. Without that answer, lost or not waited
 * for, he may be in the family already while his device does not know as whom.
 */
export interface JoinAttempt {
  token: string;
  /** The family in which he was when he accepted. */
  formerScopeId: string | null;
}

type Preferences = Pick<SecureSessionStorage, 'readPreference' | 'savePreference'>;

export async function readJoinAttempt(storage: Preferences, token: string): Promise<JoinAttempt | null> {
  const stored = parseJson<JoinAttempt>(await storage.readPreference(JOIN_ATTEMPT_PREF_KEY));
  return stored?.token === token ? stored : null;
}

/** Gives the first attempt with this invitation. */
export async function beginJoinAttempt(storage: Preferences, attempt: JoinAttempt): Promise<JoinAttempt> {
  const earlier = await readJoinAttempt(storage, attempt.token);
  if (!earlier) await storage.savePreference(JOIN_ATTEMPT_PREF_KEY, JSON.stringify(attempt));
  return earlier ?? attempt;
}

export const endJoinAttempt = (storage: Preferences) => storage.savePreference(JOIN_ATTEMPT_PREF_KEY, '');
