/** In the browser a click focuses the control as well; only the browser knows whether a ring is wanted. */
export function isKeyboardFocus(event: { target: unknown }): boolean {
  return event.target instanceof Element && event.target.matches(':focus-visible');
}
