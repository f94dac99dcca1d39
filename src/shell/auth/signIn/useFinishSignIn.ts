import type { ApiResult, SessionResponse } from '@/data/server/types';
import { mapSessionResponse } from '@/data/session/mapSessionResponse';
import { clearPendingEmailOtp } from '@/data/session/pendingEmailOtp';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useIsShown } from '../useIsShown';
import type { ChangeForm } from './signInForm';

export type FinishSignIn = (answer: ApiResult<SessionResponse>) => Promise<void>;

/**
 * Gives the end of every sign-in, which takes the server's answer. The welcome screen leads on as soon as the store
 * knows the user, while his family is still on its way from the server.
 */
export function useFinishSignIn(change: ChangeForm): FinishSignIn {
  const isShown = useIsShown();
  return async (answer) => {
    // Whoever got tired of waiting and went on without an account keeps the family that he is looking at.
    if (!isShown()) return;
    if (!answer.ok) {
      change({ error: () => answer.message });
      return;
    }
    await clearPendingEmailOtp();
    try {
      await useKalvioStore.getState().setAuthenticatedSession(mapSessionResponse(answer.data));
    } catch (failure) {
      const message = failure instanceof Error ? failure.message : '';
      change({ error: () => message });
    }
  };
}
