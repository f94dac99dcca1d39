import { type ComponentType, createElement, type ReactNode, Suspense, use } from 'react';
import { StartSplash } from '../start/StartSplash';

/** React asks a second time for what failed. After that, opening the screen again tries anew. */
const FORGET_FAILURE_MS = 1000;

interface ScreenCode {
  /** There once it is loaded. */
  screen: ComponentType | null;
  load(): Promise<ComponentType>;
}

/** Until the first screen is there. */
let isStarting = true;

/**
 * Binds a route to a screen that the start does not need. Its code is loaded when the screen is opened: in a
 * browser from what the offline worker has kept.
 */
export function lazyScreen(importScreen: () => Promise<ComponentType>): () => ReactNode {
  let loading: Promise<ComponentType> | undefined;
  const code: ScreenCode = {
    screen: null,
    load() {
      loading ??= importScreen().then(
        (screen) => {
          code.screen = screen;
          return screen;
        },
        (error) => {
          setTimeout(() => {
            loading = undefined;
          }, FORGET_FAILURE_MS);
          throw error;
        },
      );
      return loading;
    },
  };
  return () => (
    <Suspense fallback={<LoadingScreen />}>
      <Screen code={code} />
    </Suspense>
  );
}

function Screen({ code }: { code: ScreenCode }) {
  // Only a screen that is not there yet may suspend: it would show nothing for a moment.
  return createElement(code.screen ?? use(code.load()));
}

/** The splash gives way to the first screen; the others load in an instant, for which nothing needs to show. */
function LoadingScreen() {
  return isStarting ? <StartSplash /> : null;
}

/** From now on, a screen that is being loaded shows no splash. */
export function endStartSplash(): void {
  isStarting = false;
}
