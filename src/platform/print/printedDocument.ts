/**
 * A browser makes no PDF file: its print dialog offers to save one. So the document waits in the cache folder as
 * HTML, and the dialog opens when the file is shared.
 */
export const PRINTED_DOCUMENT_ENDING = '.print.html';

/** Opens the browser's print dialog for a document, and resolves when it has closed. */
export function openPrintDialog(html: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const frame = document.createElement('iframe');
    // The document needs no scripts; printing counts as a dialog of the frame.
    frame.sandbox.add('allow-same-origin', 'allow-modals');
    frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0';
    frame.srcdoc = html;
    frame.addEventListener('load', () => {
      const page = frame.contentWindow;
      if (!page) {
        frame.remove();
        reject(new Error('The document could not be loaded for printing'));
        return;
      }
      page.addEventListener('afterprint', () => {
        frame.remove();
        resolve();
      });
      page.print();
    });
    document.body.append(frame);
  });
}
