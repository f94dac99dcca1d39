import { useState } from 'react';
import type { ApiResult } from '@/data/server/types';
import { settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

const store = useKalvioStore.getState;

/** Changes of the account on the server, and the one place where the screen says what went wrong. */
export function useAccountChanges() {
  const [error, setError] = useState<string | null>(null);
  return {
    error,
    setError,

    /** Gives whether it succeeded. The profile is read again before the toast, so that the rows agree with it. */
    async change(
      request: (accessToken: string) => Promise<ApiResult<unknown>>,
      toast: string,
    ): Promise<boolean> {
      const accessToken = accessTokenOf(store());
      if (!accessToken) return false;
      setError(null);
      const answer = await request(accessToken);
      if (!answer.ok) {
        setError(answer.message);
        return false;
      }
      await settled(() => store().refreshProfileMe());
      store().showToast(toast);
      return true;
    },
  };
}

export type AccountChanges = ReturnType<typeof useAccountChanges>;
