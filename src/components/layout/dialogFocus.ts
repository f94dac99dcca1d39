const openers = new WeakMap<Element, Element | null>();

/**
 * Gives the focus back to where it was before the dialog opened. A dialog that was opened from another, which has gone
 * since, gives it to where that one had it from.
 */
export function returnFocus(dialog: HTMLDialogElement, opener: Element | null): void {
  // Opened anew while it still had the focus, it keeps the one that opened it first.
  if (!dialog.contains(opener)) openers.set(dialog, opener);
  const { activeElement } = document;
  // The caller has put it somewhere else.
  if (activeElement && activeElement !== document.body && isReachable(activeElement)) return;
  let target = opener;
  // Two dialogs can have opened each other.
  const passed = new Set<Element | null>();
  while (target && !isReachable(target)) {
    const former = target.closest('dialog');
    target = (!passed.has(former) && former && openers.get(former)) || null;
    passed.add(former);
  }
  if (target instanceof HTMLElement) target.focus();
}

function isReachable(element: Element): boolean {
  const dialog = element.closest('dialog');
  return element.isConnected && (!dialog || dialog.open);
}
