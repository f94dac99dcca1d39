import type { ScrollViewProps } from 'react-native';
import { softKeyboard } from '@/platform/keyboard';

const ASSUMED_SHARE = 0.42;

/** A keyboard comes up only where there is none to type on. Elsewhere a form that made room would only jump. */
export function assumedKeyboardHeight(windowHeight: number): number {
  return window.matchMedia('(pointer: coarse)').matches ? Math.round(ASSUMED_SHARE * windowHeight) : 0;
}

/** The browser build's own "on-drag" takes the focus on every scroll, also when the form scrolls to the field. */
export const dismissOnDrag: ScrollViewProps = {
  onTouchMove(event) {
    const dragged: unknown = event.target;
    if (dragged !== document.activeElement) softKeyboard.dismiss();
  },
};
