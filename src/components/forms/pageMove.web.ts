/**
 * How far the browser has moved the page up to show a field above the keyboard. Whatever makes room for the keyboard as
 * well must reckon with it, or the field slips off the top.
 */
export function pageMove(): number {
  const viewport = window.visualViewport;
  if (!viewport?.offsetTop) return 0;
  const covered = Math.max(0, window.innerHeight - viewport.height * viewport.scale);
  // A page that two fingers have enlarged is moved by the user, and further: only the keyboard's share of that counts.
  return Math.round(covered * Math.min(1, viewport.offsetTop / (window.innerHeight - viewport.height)));
}
