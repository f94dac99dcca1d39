/**
 * Lets the browser's back button close the dialog instead of leaving the screen behind it. No browser lets a page stop
 * the way out of the app, which is the way back from its first screen. Returns a function that ends it.
 */
export function onBrowserBack(dialog: HTMLDialogElement, close: () => void): () => void {
  // Older browsers lack it.
  const navigation: Navigation | undefined = window.navigation;
  if (!navigation) return () => {};

  const intercept = (event: NavigateEvent) => {
    const isBack =
      event.navigationType === 'traverse' &&
      event.userInitiated &&
      event.destination.index < (navigation.currentEntry?.index ?? 0);
    if (!isBack || !event.cancelable || !isTopmost(dialog)) return;
    event.preventDefault();
    close();
  };
  navigation.addEventListener('navigate', intercept);
  return () => navigation.removeEventListener('navigate', intercept);
}

function isTopmost(dialog: HTMLDialogElement): boolean {
  return [...document.querySelectorAll('dialog[open]')].at(-1) === dialog;
}
