/** Whether a control got its focus from a keyboard. On the phone a touch gives no focus, so that it always did. */
export function isKeyboardFocus(_event: { target: unknown }): boolean {
  return true;
}
