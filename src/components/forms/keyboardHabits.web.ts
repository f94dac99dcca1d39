import type { ScrollViewProps } from 'react-native';
import { softKeyboard } from '@/platform/keyboard';

/** Until the keyboard has reported, the browser itself shows the field. A form that scrolled meanwhile would undo that. */
export function assumedKeyboardHeight(_windowHeight: number): number {
  return 0;
}

/** The browser build's own "on-drag" takes the focus on every scroll, also when the form scrolls to the field. */
export const dismissOnDrag: ScrollViewProps = {
  onTouchMove(event) {
    const dragged: unknown = event.target;
    if (dragged !== document.activeElement) softKeyboard.dismiss();
  },
};
