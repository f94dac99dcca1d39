import { kalvioApi } from '@/data/server/kalvioApi';
import type { ApiResult } from '@/data/server/types';
import { secureSessionStorage } from '@/data/session/secureSessionStorage';
import { settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

interface RotatedToken {
  accessToken?: string;
  expiresAtEpochMs?: number;
}

/** Ends all sessions of the account but this one. Null when nobody is signed in. */
export async function signOutOthers(): Promise<ApiResult<{ revokedSessions: number }> | null> {
  const state = useKalvioStore.getState();
  const accessToken = accessTokenOf(state);
  if (!accessToken || !state.session) return null;
  const { userId, refreshToken } = state.session;
  const answer = await kalvioApi.logoutAll(accessToken, refreshToken);
  if (answer.ok) await takeOverToken(userId, answer.data);
  return answer;
}

/** The server may give this session another token. Whoever has signed out meanwhile must stay signed out. */
async function takeOverToken(userId: string, { accessToken, expiresAtEpochMs }: RotatedToken): Promise<void> {
  const { session } = useKalvioStore.getState();
  if (!accessToken || session?.userId !== userId) return;
  const renewed = {
    ...session,
    accessToken,
    expiresAtEpochMs: expiresAtEpochMs ?? session.expiresAtEpochMs,
  };
  // In the store first: sign-out clears both, and a save that comes after it would bring the session back.
  useKalvioStore.setState({ session: renewed });
  await settled(() => secureSessionStorage.saveSession(renewed));
}
