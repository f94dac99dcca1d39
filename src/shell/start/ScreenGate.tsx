import type { ReactElement } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';
import { StartSplash } from './StartSplash';

/** A browser may open the app on any screen. It is drawn once the family is loaded. */
export function ScreenGate({ children }: { children: ReactElement }) {
  const initialized = useKalvioStore((state) => state.initialized);
  return initialized ? children : <StartSplash />;
}
