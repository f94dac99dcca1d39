import { useEffect } from 'react';

/** Longer than any system lets the two halves of a double press lie apart. */
const DOUBLE_PRESS_MS = 600;

/**
 * Ends a press with the sheet that it closed. Of a double press the second half would fall on whatever lies beneath
 * the sheet: a date chosen in the calendar would open the cabinet.
 */
export function useNoPressThrough(isOpen: boolean): void {
  useEffect(() => (isOpen ? dropRestOfPress : undefined), [isOpen]);
}

function dropRestOfPress(): void {
  const drop = (event: MouseEvent) => {
    // The browser counts the presses that follow one another at one place.
    if (event.detail < 2) return;
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener('click', drop, true);
  setTimeout(() => window.removeEventListener('click', drop, true), DOUBLE_PRESS_MS);
}
