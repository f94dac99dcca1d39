import { useState } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';

/**
 * Whether the screen was opened to sign in again, after the server had stopped accepting the session. That holds until
 * the session has another access token. The status of the synchronisation does not tell it: each return to the app
 * starts one anew.
 */
export function useExpiredSession(): boolean {
  const [expiredToken] = useState(() => {
    const { syncStatus, session } = useKalvioStore.getState();
    return syncStatus === 'auth_expired' ? (session?.accessToken ?? null) : null;
  });
  const accessToken = useKalvioStore(({ session }) => session?.accessToken ?? null);
  return expiredToken !== null && accessToken === expiredToken;
}
