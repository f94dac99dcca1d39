import { router } from 'expo-router';
import { useEffect } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';

/** Screens for which nobody has to be signed in or to have started a family on this device. */
const OPEN_TO_ALL = [
  '/welcome',
  '/oauth-callback',
  '/invite',
  '/onboarding',
  '/profile/updates',
  '/system/',
  '/__dev/',
];

/**
 * Sends to the gate whoever comes to another screen without a user: by an address that a browser kept, or back
 * from the welcome screen after signing out. It looks when the path changes only: who has just signed out is led
 * on by the screen on which he did.
 */
export function useUserGate(pathname: string): void {
  const initialized = useKalvioStore((state) => state.initialized);
  useEffect(() => {
    const isOpen = pathname === '/' || OPEN_TO_ALL.some((path) => pathname.startsWith(path));
    if (initialized && !isOpen && useKalvioStore.getState().authMode === 'unauthenticated') {
      router.replace('/');
    }
  }, [initialized, pathname]);
}
