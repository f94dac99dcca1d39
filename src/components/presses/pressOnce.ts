import { createPressGuard, DOUBLE_PRESS_MS } from './pressGuard';

/*
 * Many people press everything twice. The second press must neither do the same again nor fall on what has taken the
 * button's place: the next intake's "Taken", the next step's button.
 */

const guard = createPressGuard();

/** Tells when and where a press begins, so that quick presses at different places count each. */
export const notePressStart = guard.noteStart;
export const notePressEnd = guard.noteEnd;
export const forgetPress = guard.forget;

/** Tells whether the press that is being handled is the second half of a double one. */
export const isSecondHalf = guard.isHandlingRest;

/** Does what a button is for, unless the press is the rest of a double one. */
export function pressOnce(act: () => void): void {
  if (!isSecondHalf()) act();
}

/** Makes a handler that a double press calls once. */
export function once<Args extends unknown[]>(act: (...args: Args) => void): (...args: Args) => void {
  return (...args) => pressOnce(() => act(...args));
}

/** For a button that leaves the screen for one without such handlers: wait for it first, with the button disabled. */
export function doublePressOver(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, DOUBLE_PRESS_MS));
}
