import { isSecondHalf } from '../presses/pressOnce';

/** Longer than any system lets the two halves of a double press lie apart. */
const DOUBLE_PRESS_MS = 600;

/**
 * Ends a press with the dialog that it closed. Of a double press the second half would fall on whatever lies beneath:
 * a date chosen in a calendar would open the medicine behind it.
 */
export function dropRestOfPress(): void {
  const drop = (event: MouseEvent) => {
    // The browser counts the presses that follow one another at one place, though not each counts a finger's.
    if (event.detail < 2 && !isSecondHalf()) return;
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener('click', drop, { capture: true, signal: AbortSignal.timeout(DOUBLE_PRESS_MS) });
}
