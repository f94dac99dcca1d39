import { generateClientUuid } from '@/core/ids';
import { parseJson } from '@/core/parseJson';
import { createTaskQueue } from '@/data/taskQueue';
import { readFields, readText } from '@/data/wire/readJson';
import type { SecureSessionStorage } from './types';

const PREFERENCE = 'token_refresh_attempt_v1';

interface Attempt {
  refreshToken: string;
  attemptId: string;
}

export interface RefreshAttempts {
  /** Gives the id of the token's open attempt, or of a new one, which is stored by then. */
  begin(refreshToken: string): Promise<string>;
  /** Ends the attempt of this token; without a token, whichever is open. */
  end(refreshToken?: string): Promise<void>;
}

/**
 * The server takes a refresh token once, and answers it again only to the same attempt. Whenever the answer may have
 * been lost, also with the app itself, the attempt's id is all that keeps the user signed in: so it stands in the
 * secure store from before the request until the new tokens do.
 */
export function createRefreshAttempts(storage: SecureSessionStorage): RefreshAttempts {
  const queue = createTaskQueue();
  /** Serves where the secure store fails. Undefined until that has been read. */
  let held: Attempt | null | undefined;

  async function read(): Promise<Attempt | null> {
    if (held !== undefined) return held;
    const stored = readFields<Attempt>(parseJson(await storage.readPreference(PREFERENCE).catch(() => null)));
    const attemptId = readText(stored.attemptId, '');
    return attemptId ? { refreshToken: readText(stored.refreshToken, ''), attemptId } : null;
  }

  async function write(attempt: Attempt | null): Promise<void> {
    held = attempt;
    await storage.savePreference(PREFERENCE, attempt ? JSON.stringify(attempt) : '').catch(() => {});
  }

  return {
    begin: (refreshToken) =>
      queue.add(async () => {
        const open = await read();
        const attemptId =
          open?.refreshToken === refreshToken
            ? open.attemptId
            : `ref_${generateClientUuid().replaceAll('-', '')}`;
        await write({ refreshToken, attemptId });
        return attemptId;
      }),

    end: (refreshToken) =>
      queue.add(async () => {
        if (refreshToken === undefined || refreshToken === held?.refreshToken) await write(null);
      }),
  };
}
