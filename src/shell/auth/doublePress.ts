/*
 * Many people press everything twice. Where a press changes the screen, the second one must not fall on what has
 * taken the button's place: the next step's button, or an intake's "Taken" on Today.
 */

const DOUBLE_PRESS_MS = 400;

/** For buttons that leave the screen: wait for it first, with the button disabled. */
export function doublePressOver(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, DOUBLE_PRESS_MS));
}

/** For buttons that stay in their place while the screen changes: tells which press to ignore. */
export function createRepeatedPressTest(now: () => number = Date.now) {
  let lastPressAt = Number.NEGATIVE_INFINITY;

  return ({ nativeEvent }: { nativeEvent: object }): boolean => {
    const at = now();
    const isSoonAfter = at - lastPressAt < DOUBLE_PRESS_MS;
    lastPressAt = at;
    // A browser counts the clicks that belong together: 1 is surely a press of its own.
    const isFirstClick = 'detail' in nativeEvent && nativeEvent.detail === 1;
    return isSoonAfter && !isFirstClick;
  };
}
