/**
 * A browser makes no PDF file: its print dialog offers to save one. So the document waits in the cache folder as
 * HTML, and the dialog opens when the file is shared.
 */
export const PRINTED_DOCUMENT_ENDING = '.print.html';

const FRAME_ID = 'kalvio-printed-document';

/**
 * Opens the browser's print dialog for a document. Most browsers wait there until it has closed. Those on Android go on at
 * once, tell that the printing is over, and only then ask for the document's pages: without its frame they would print the
 * app. So it stays until the next document.
 */
export function openPrintDialog(html: string): Promise<void> {
  document.getElementById(FRAME_ID)?.remove();
  return new Promise((resolve, reject) => {
    const frame = document.createElement('iframe');
    frame.id = FRAME_ID;
    // Neither the Tab key nor a screen reader is to find it.
    frame.inert = true;
    // The document needs no scripts; printing counts as a dialog of the frame.
    frame.sandbox.add('allow-same-origin', 'allow-modals');
    frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0';
    frame.srcdoc = html;
    frame.addEventListener('load', () => {
      const page = frame.contentWindow;
      if (!page) return reject(new Error('The document could not be loaded for printing'));
      page.print();
      resolve();
    });
    document.body.append(frame);
  });
}
