/** How far the page has been moved up to show a field above the keyboard, other than by the app itself. */
export function pageMove(): number {
  return 0;
}
