import type { GestureResponderEvent, ViewProps } from 'react-native';
import { notePressStart } from './pressGuard';

/** Props for the view whose presses are to be told from double ones. */
export function useWatchedPresses(): ViewProps {
  return { onStartShouldSetResponderCapture: watch };
}

/** Looks on only: the press goes to whatever lies below. */
function watch({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): boolean {
  notePressStart({ x, y });
  return false;
}
