/**
 * Stands in for a dialog of the phone's system: opens one of the page's own above everything else.
 * Resolves when it closes, by the given function or by the user's Escape or a press beside it.
 */
export function showPageDialog(build: (dialog: HTMLDialogElement, close: () => void) => void): Promise<void> {
  return new Promise((resolve) => {
    const dialog = document.createElement('dialog');
    dialog.style.cssText =
      'border: 0; border-radius: 20px; padding: 20px; max-width: min(90vw, 480px); font: 16px system-ui; color-scheme: light dark';

    function close() {
      dialog.remove();
      resolve();
    }

    dialog.addEventListener('cancel', close);
    dialog.addEventListener('click', (event) => {
      if (event.target === dialog && isBeside(dialog, event)) close();
    });
    build(dialog, close);
    document.body.append(dialog);
    // jsdom knows dialogs, but cannot open them.
    if (dialog.showModal) dialog.showModal();
    else dialog.open = true;
  });
}

/** A press on the backdrop reaches the dialog itself, but lies outside its box. */
function isBeside(dialog: HTMLDialogElement, { clientX, clientY }: MouseEvent): boolean {
  const box = dialog.getBoundingClientRect();
  return clientX < box.left || clientX > box.right || clientY < box.top || clientY > box.bottom;
}

/** A button with a sign instead of a word: these dialogs know no language. */
export function createSignButton(sign: string, onPress: () => void): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.textContent = sign;
  button.style.cssText =
    'font-size: 22px; min-width: 48px; min-height: 48px; border-radius: 12px; cursor: pointer';
  button.addEventListener('click', onPress);
  return button;
}
