import type { SoftKeyboard } from './types';

/** Less than any keyboard takes, more than the browser's own bars. */
const LEAST_KEYBOARD_HEIGHT = 120;

export const softKeyboard: SoftKeyboard = {
  onHeightChange(listener) {
    const viewport = typeof window === 'undefined' ? null : window.visualViewport;
    if (!viewport) return () => {};

    let height = 0;
    // A browser reports no keyboard: it only makes the visible part of the page smaller.
    const measure = () => {
      const covered = window.innerHeight - viewport.height * viewport.scale;
      const next = covered < LEAST_KEYBOARD_HEIGHT ? 0 : Math.round(covered);
      if (next === height) return;
      height = next;
      listener(height);
    };
    viewport.addEventListener('resize', measure);
    return () => viewport.removeEventListener('resize', measure);
  },
  isCountedAboveBar: false,
  dismiss() {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
};
