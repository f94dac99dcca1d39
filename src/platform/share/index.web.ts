import { files } from '../files';
import { createSignButton, showPageDialog } from '../pageDialog';
import { openPrintDialog, PRINTED_DOCUMENT_ENDING } from '../print/printedDocument';
import type { Share } from './types';

export const share: Share = {
  async text(message, title) {
    if (!(await openShareSheet({ text: message, title }))) await showTextToCopy(message);
  },
  isFileSharingAvailable: async () => true,
  async file(uri, { mimeType, title }) {
    const content = await files.readText(uri);
    if (uri.endsWith(PRINTED_DOCUMENT_ENDING)) return openPrintDialog(content);
    const file = new File([content], title, { type: mimeType });
    if (!(await openShareSheet({ files: [file] }))) download(file);
  },
};

/** False where the browser has no share sheet, refuses this kind of file, or wants a fresher press than the user's last. */
async function openShareSheet(content: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(content)) return false;
  try {
    await navigator.share(content);
    return true;
  } catch (error) {
    const dismissed = error instanceof DOMException && error.name === 'AbortError';
    return dismissed;
  }
}

function showTextToCopy(text: string): Promise<void> {
  return showPageDialog((dialog, close) => {
    const field = document.createElement('textarea');
    field.readOnly = true;
    field.value = text;
    field.rows = 8;
    // The dialog knows no language: the text's own first line names the field.
    field.setAttribute('aria-label', text.split('\n')[0]);
    field.style.cssText =
      'display: block; width: min(80vw, 400px); box-sizing: border-box; padding: 12px; margin-bottom: 12px; border: 1px solid rgb(128 148 148 / 0.5); border-radius: 12px; font: inherit';
    field.addEventListener('focus', () => {
      field.select();
      // The selection's end would hide the text's beginning.
      field.scrollTop = 0;
    });

    async function copy() {
      // Pages without HTTPS have no clipboard of their own: there the selected text is left to the user's keys.
      await navigator.clipboard?.writeText(text);
      close();
    }
    dialog.append(field, createSignButton('copy', copy), createSignButton('close', close));
  });
}

function download(file: File): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  // The browser still reads from the address after the press.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
