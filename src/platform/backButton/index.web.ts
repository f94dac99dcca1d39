/** Has the system's Back close an open dialog or sheet before it leaves the screen. Call it once; it gives its end. */
export function closeOverlaysOnBack(): () => void {
  // Older browsers tell of Back only when the page has already changed: there it stays as it is.
  const navigation = globalThis.navigation;
  if (!navigation) return () => {};

  function keepPage(event: NavigateEvent) {
    if (event.navigationType === 'traverse' && event.cancelable && closeTopOverlay()) event.preventDefault();
  }
  navigation.addEventListener('navigate', keepPage);
  return () => navigation.removeEventListener('navigate', keepPage);
}

/** Escape closes every overlay, so it stands in for the back action that the phone would give. */
function closeTopOverlay(): boolean {
  const pageDialog = document.querySelector('dialog[open]');
  if (pageDialog) return pageDialog.dispatchEvent(new Event('cancel'));
  if (!document.querySelector('[role=dialog][aria-modal=true]')) return false;
  return document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
}
