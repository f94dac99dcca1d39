import { onBrowserBack } from './browserBack';

const DIALOG_STYLE = `
  border: 0; border-radius: 24px; padding: min(20px, 5vw); max-width: min(90vw, 480px);
  box-shadow: 0 16px 48px rgb(0 40 40 / 0.3); font: 16px sans-serif; text-align: end`;
const BUTTON_STYLE = `
  width: 48px; height: 48px; padding: 12px; border: 0; border-radius: 16px; margin-left: 8px; cursor: pointer`;

/** A sign instead of a word, since these dialogs know no language; screen readers name the sign in the user's own. */
const SIGNS = {
  confirm: { sign: '✓', path: 'M5 12.5 10 17.5 19 7', style: 'background: #006a6a; color: white' },
  copy: { sign: '⧉', path: 'M9 9h11v11H9zM15 9V4H4v11h5', style: 'background: #006a6a; color: white' },
  shoot: {
    sign: '◉',
    path: 'M12 4a8 8 0 1 0 .01 0M12 9a3 3 0 1 0 .01 0',
    style: 'background: #006a6a; color: white',
  },
  close: {
    sign: '✕',
    path: 'M6 6 18 18M18 6 6 18',
    style: 'background: rgb(128 148 148 / 0.25); color: inherit',
  },
};

/**
 * Stands in for a dialog of the phone's system: opens one of the page's own above everything else.
 * Resolves when it closes, by the given function or by the user's Escape, back button or press beside it.
 */
export function showPageDialog(build: (dialog: HTMLDialogElement, close: () => void) => void): Promise<void> {
  return new Promise((resolve) => {
    const dialog = document.createElement('dialog');
    dialog.style.cssText = DIALOG_STYLE;

    const stopListening = onBrowserBack(dialog, close);
    function close() {
      stopListening();
      dialog.remove();
      resolve();
    }

    dialog.addEventListener('cancel', close);
    dialog.addEventListener('keydown', ({ key }) => {
      // Let go of, the same key would also close the sheet below.
      if (key === 'Escape')
        addEventListener('keyup', (event) => event.stopPropagation(), { capture: true, once: true });
    });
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

export function createSignButton(name: keyof typeof SIGNS, onPress: () => void): HTMLButtonElement {
  const { sign, path, style } = SIGNS[name];
  const button = document.createElement('button');
  button.type = 'button';
  button.ariaLabel = sign;
  button.style.cssText = `${BUTTON_STYLE}; ${style}`;
  button.innerHTML = `<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="${path}"/></svg>`;
  button.addEventListener('click', onPress);
  return button;
}
