import { files } from '@/platform/files';
import { print } from '@/platform/print';
import { share } from '@/platform/share';
import { sanitizeExportFileName } from './exportFileName';

/*
 * What the app hands out (reports, calendars, backups) holds a family's health in the clear. But nobody tells whether a
 * file was saved, or when an app that it was sent to has read it: so each stays until the next start.
 */

const EXPORT_FOLDER = 'kalvio-exports';
/** Where the platform's printing leaves its files. */
const PRINT_FOLDER = 'Print';

/** Where the platform leaves pictures that were taken or chosen, and those that it has loaded. */
const PICTURE_FOLDERS = ['ImagePicker', 'ImageManipulator', 'Camera', 'image_cache'];

/** After signing out. The backup that was saved right before it may be all that is left of a family. */
const TIME_TO_READ_MS = 10 * 60_000;

/** False when the device shares no files; fails when writing or sharing does. */
export async function downloadOrShareTextFile(
  fileName: string,
  content: string,
  mimeType: string,
): Promise<boolean> {
  const title = sanitizeExportFileName(fileName, 'txt');
  const uri = `${getExportsDir()}/${Date.now()}_${title}`;
  await files.writeText(uri, content);
  return shareFile(uri, mimeType, title);
}

/** Like `downloadOrShareTextFile`, for a PDF printed from the document. The printing names the file itself. */
export async function printOrExportHtmlReport(html: string, fileName: string): Promise<boolean> {
  const uri = await print.toPdfFile(html);
  return shareFile(uri, 'application/pdf', sanitizeExportFileName(fileName, 'pdf'));
}

/** Never fails. */
export async function purgeTemporaryExportFiles(): Promise<void> {
  for (const folder of [EXPORT_FOLDER, PRINT_FOLDER]) await safeDeleteUri(files.cacheUri(folder));
}

/** Leaves nothing of whoever signs out in the cache: pictures go at once, exported files once they had time to be read. */
export async function clearCacheAtSignOut(): Promise<void> {
  for (const folder of PICTURE_FOLDERS) await safeDeleteUri(files.cacheUri(folder));
  const exported = (await Promise.all([EXPORT_FOLDER, PRINT_FOLDER].map(listFiles))).flat();
  if (exported.length > 0) setTimeout(() => exported.forEach(safeDeleteUri), TIME_TO_READ_MS);
}

async function listFiles(folder: string): Promise<string[]> {
  const names = await files.list(files.cacheUri(folder)).catch(() => []);
  return names.map((name) => files.cacheUri(`${folder}/${name}`));
}

/** Writing a file makes the folder. */
function getExportsDir(): string {
  return files.cacheUri(EXPORT_FOLDER);
}

async function shareFile(uri: string, mimeType: string, title: string): Promise<boolean> {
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
  return true;
}

/** What cannot be deleted now goes with the next purge. */
async function safeDeleteUri(uri: string): Promise<void> {
  await files.delete(uri).catch(() => {});
}
