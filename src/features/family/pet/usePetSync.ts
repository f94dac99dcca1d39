import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { inBackground, settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Coming back to the screen asks the server again only after this time. */
const SYNC_PAUSE_MS = 8000;

const syncNow = () => useKalvioStore.getState().syncNow();

/** Brings the family up to date when the screen is opened, and when the user asks for it. */
export function usePetSync() {
  const isAuthenticated = useKalvioStore(({ authMode }) => authMode === 'authenticated');
  const isConnected = useKalvioStore((state) => accessTokenOf(state) !== null);
  const isSyncing = useKalvioStore(({ syncStatus }) => syncStatus === 'syncing');
  const [isRefreshing, setIsRefreshing] = useState(false);

  const isFocused = useIsFocused();
  const lastSyncMs = useRef(0);
  const syncWhenDue = useEffectEvent(() => {
    if (!isFocused || !isAuthenticated || Date.now() - lastSyncMs.current < SYNC_PAUSE_MS) return;
    lastSyncMs.current = Date.now();
    inBackground(syncNow);
  });
  useEffect(() => syncWhenDue(), [isFocused, isAuthenticated]);

  return {
    isConnected,
    refreshing: isRefreshing || isSyncing,
    async onRefresh() {
      setIsRefreshing(true);
      await settled(syncNow);
      setIsRefreshing(false);
    },
  };
}
