import type { KeyboardEvent } from 'react';

/**
 * Lets the space bar press a checkbox, radio button or switch. The pressables of the browser build do that only for
 * buttons, and leave it to scroll the page on everything else.
 */
export function pressOnSpace(press: () => void): object {
  return {
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== ' ') return;
      event.preventDefault();
      if (!event.repeat) press();
    },
  };
}
