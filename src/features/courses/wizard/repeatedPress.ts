import type { GestureResponderEvent } from 'react-native';

const DOUBLE_PRESS_MS = 400;

/**
 * Makes a test for the second half of a double press. Many people press everything twice, and where a button stays in
 * its place while the screen changes, the second press would go a step too far.
 */
export function createRepeatedPressTest(now: () => number = Date.now) {
  let lastPressAt = Number.NEGATIVE_INFINITY;

  return ({ nativeEvent }: GestureResponderEvent): boolean => {
    const at = now();
    const isSoonAfter = at - lastPressAt < DOUBLE_PRESS_MS;
    lastPressAt = at;
    // A browser counts the clicks that belong together: 1 is surely a press of its own.
    const isFirstClick = 'detail' in nativeEvent && nativeEvent.detail === 1;
    return isSoonAfter && !isFirstClick;
  };
}
