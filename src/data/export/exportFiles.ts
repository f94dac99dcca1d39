import { files } from '@/platform/files';
import { print } from '@/platform/print';
import { share } from '@/platform/share';
import { sanitizeExportFileName } from './exportFileName';

/*
 * What the app hands out (reports, calendars, backups) holds a family's health in the clear. Each file is
 * deleted soon after it was shared, and at the next start or sign-out at the latest.
 */

const EXPORT_FOLDER = 'kalvio-exports';
/** Where the platform's printing leaves its files. */
const PRINT_FOLDER = 'Print';

/** The app that receives a file may still read it when the share sheet has closed. */
const DELETION_DELAY_MS = 30_000;

/** Addresses of shared files, each with the timer that will delete it. */
const pendingDeletions = new Map<string, ReturnType<typeof setTimeout>>();

/** False when the device shares no files; fails when writing or sharing does. */
export async function downloadOrShareTextFile(
  fileName: string,
  content: string,
  mimeType: string,
): Promise<boolean> {
  const title = sanitizeExportFileName(fileName, 'txt');
  const uri = `${getExportsDir()}/${Date.now()}_${title}`;
  await files.writeText(uri, content);
  return shareForAWhile(uri, mimeType, title);
}

/** Like `downloadOrShareTextFile`, for a PDF printed from the document. The printing names the file itself. */
export async function printOrExportHtmlReport(html: string, fileName: string): Promise<boolean> {
  const uri = await print.toPdfFile(html);
  return shareForAWhile(uri, 'application/pdf', sanitizeExportFileName(fileName, 'pdf'));
}

/** Never fails. */
export async function purgeTemporaryExportFiles(): Promise<void> {
  const pending = [...pendingDeletions];
  pendingDeletions.clear();
  for (const [, timer] of pending) clearTimeout(timer);
  for (const [uri] of pending) await safeDeleteUri(uri);
  await safeDeleteUri(getExportsDir());
  await safeDeleteUri(files.cacheUri(PRINT_FOLDER));
}

/** Writing a file makes the folder. */
function getExportsDir(): string {
  return files.cacheUri(EXPORT_FOLDER);
}

async function shareForAWhile(uri: string, mimeType: string, title: string): Promise<boolean> {
  try {
    if (!(await share.isFileSharingAvailable())) {
      await safeDeleteUri(uri);
      return false;
    }
    await share.file(uri, { mimeType, title });
  } catch (error) {
    await safeDeleteUri(uri);
    throw error;
  }
  scheduleDeferredDelete(uri);
  return true;
}

function scheduleDeferredDelete(uri: string): void {
  const timer = setTimeout(() => {
    pendingDeletions.delete(uri);
    void safeDeleteUri(uri);
  }, DELETION_DELAY_MS);
  pendingDeletions.set(uri, timer);
}

/** What cannot be deleted now goes with the next purge. */
async function safeDeleteUri(uri: string): Promise<void> {
  await files.delete(uri).catch(() => {});
}
