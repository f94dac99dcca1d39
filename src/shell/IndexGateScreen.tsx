import { router, useFocusEffect } from 'expo-router';
import { useKalvioStore } from '@/store/useKalvioStore';
import { navigatePostAuth } from './auth/navigatePostAuth';
import { StartSplash } from './start/StartSplash';

/** Where the app opens. Once the family is loaded it leads on: to the welcome screen whoever has none. */
export function IndexGateScreen() {
  useFocusEffect(leadOn);
  return <StartSplash />;
}

function leadOn(): void {
  const { authMode } = useKalvioStore.getState();
  if (authMode === 'unauthenticated') router.replace('/(auth)/welcome');
  else navigatePostAuth();
}
