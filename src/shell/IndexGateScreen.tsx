import { router, useFocusEffect } from 'expo-router';
import { useKalvioStore } from '@/store/useKalvioStore';
import { navigatePostAuth } from './auth/navigatePostAuth';
import { StartSplash } from './start/StartSplash';

/** Where the app opens: it waits for the family, and sends whoever has none to the welcome screen. */
export function IndexGateScreen() {
  const initialized = useKalvioStore((state) => state.initialized);
  return initialized ? <Gate /> : <StartSplash />;
}

function Gate() {
  useFocusEffect(leadOn);
  return null;
}

function leadOn(): void {
  const { authMode } = useKalvioStore.getState();
  if (authMode === 'unauthenticated') router.replace('/(auth)/welcome');
  else navigatePostAuth();
}
