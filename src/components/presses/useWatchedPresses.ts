import type { GestureResponderEvent, ViewProps } from 'react-native';
import { forgetPress, notePressEnd, notePressStart } from './pressOnce';

/** Props for the view around the whole app: `pressOnce` learns from it where a press begins. */
export function useWatchedPresses(): ViewProps {
  // A touch that turns into scrolling is cancelled.
  return { onStartShouldSetResponderCapture: watch, onTouchEnd: notePressEnd, onTouchCancel: forgetPress };
}

/** Looks on only: the press goes to whatever lies below. */
function watch({ nativeEvent: { timestamp, pageX: x, pageY: y } }: GestureResponderEvent): boolean {
  notePressStart({ at: timestamp, place: { x, y } });
  return false;
}
