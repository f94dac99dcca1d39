import type { PropsWithChildren } from 'react';

/** Start-up, timers, subscriptions and overlays of the whole app. */
export function AppShellRoot({ children }: PropsWithChildren) {
  return children;
}
