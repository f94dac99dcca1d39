const openers = new WeakMap<Element, Element | null>();

/**
 * Gives the focus back to where it was before the dialog opened. A dialog that was opened from another, which has gone
 * since, gives it to where that one had it from.
 */
export function returnFocus(dialog: HTMLDialogElement, opener: Element | null): void {
  openers.set(dialog, opener);
  const { activeElement } = document;
  // The caller has put it somewhere else.
  if (activeElement && activeElement !== document.body && isReachable(activeElement)) return;
  let target = opener;
  while (target && !isReachable(target)) {
    const former = target.closest('dialog');
    target = (former && openers.get(former)) ?? null;
  }
  if (target instanceof HTMLElement) target.focus();
}

function isReachable(element: Element): boolean {
  const dialog = element.closest('dialog');
  return element.isConnected && (!dialog || dialog.open);
}
