import { useEffect, useState } from 'react';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { SocialProviderConfig } from '@/data/server/types';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

export interface ServerSession {
  id: string;
  deviceName: string;
  createdAtEpochMs: number;
}

/** What only the server knows of the account. Without an answer the lists stay as they are. */
export function useAccountLists() {
  const accessToken = useKalvioStore(accessTokenOf);
  const [providers, setProviders] = useState<SocialProviderConfig[]>([]);
  const [sessions, setSessions] = useState<ServerSession[]>([]);

  useEffect(() => {
    let isLatest = true;
    inBackground(async () => {
      const answer = await kalvioApi.getSocialProviders();
      if (isLatest && answer.ok) setProviders(answer.data.providers ?? []);
    });
    if (accessToken) {
      inBackground(() => useKalvioStore.getState().refreshProfileMe());
      inBackground(async () => {
        const answer = await kalvioApi.listSessions(accessToken);
        if (isLatest && answer.ok) setSessions(answer.data.sessions ?? []);
      });
    }
    return () => {
      isLatest = false;
    };
  }, [accessToken]);

  return { providers, sessions, setSessions };
}
