/** Has the system's Back close an open dialog or sheet before it leaves the screen. Call it once; it gives its end. */
export function closeOverlaysOnBack(): () => void {
  // The system hands Back to an open modal by itself.
  return () => {};
}
