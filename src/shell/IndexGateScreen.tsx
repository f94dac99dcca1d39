import { Redirect } from 'expo-router';
import { useKalvioStore } from '@/store/useKalvioStore';
import { StartSplash } from './start/StartSplash';

/** Where the app opens: it waits for the family, and sends whoever has none to the welcome screen. */
export function IndexGateScreen() {
  const initialized = useKalvioStore((state) => state.initialized);
  const authMode = useKalvioStore((state) => state.authMode);
  if (!initialized) return <StartSplash />;
  return <Redirect href={authMode === 'unauthenticated' ? '/(auth)/welcome' : '/(tabs)/today'} />;
}
