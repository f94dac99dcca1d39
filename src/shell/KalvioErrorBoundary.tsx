import type { PropsWithChildren } from 'react';

export function KalvioErrorBoundary({ children }: PropsWithChildren) {
  return children;
}
