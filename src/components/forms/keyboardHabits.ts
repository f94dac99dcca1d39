import type { ScrollViewProps } from 'react-native';

const ASSUMED_SHARE = 0.42;

/** What to reckon with while the keyboard has not reported its height: a field asks before it is there. */
export function assumedKeyboardHeight(windowHeight: number): number {
  return Math.round(ASSUMED_SHARE * windowHeight);
}

export const dismissOnDrag: ScrollViewProps = { keyboardDismissMode: 'on-drag' };
