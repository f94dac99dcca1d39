/*
 * Runs the export functions and then looks at what is left in the two cache folders they use. The
 * mock of `share.file` reads each file while it is handed over, so a test can compare name, type
 * and text. The clock is fake, which fixes the time in file names and lets hours pass at once. The
 * table at the end calls the name function alone and touches no files.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { sanitizeExportFileName } from './exportFileName';
import {
  clearCacheAtSignOut,
  downloadOrShareTextFile,
  printOrExportHtmlReport,
  purgeTemporaryExportFiles,
} from './exportFiles';

/**
 * Both folder names repeat constants that `exportFiles.ts` keeps to itself, so they must change
 * together.
 */
const exportFolder = files.cacheUri('kalvio-exports');
const printFolder = files.cacheUri('Print');

describe('a file that was shared', () => {
  let received: { uri: string; title: string; mimeType: string; text: string }[];

  beforeEach(() => {
    vi.useFakeTimers({ now: 1_700_000_000_000 });
    received = [];
    // Reading here, not after the test, shows that the text was fully written before the file was
    // shared.
    vi.spyOn(share, 'file').mockImplementation(async (uri, options) => {
      received.push({ uri, ...options, text: await files.readText(uri) });
    });
  });
  afterEach(async () => {
    await purgeTemporaryExportFiles();
    vi.restoreAllMocks();
    vi.useRealTimers();
  });

  it('is named after its time, and stays for whoever may still read it', async () => {
    // Backslashes count as slashes, so the last part is `report:1.csv`. The colon is dropped, and
    // the fixed time goes in front of the stored name but not into the title.
    expect(await downloadOrShareTextFile('C:\\family\\report:1.csv', 'Аня;1', 'text/csv')).toBe(true);
    expect(received).toEqual([
      {
        uri: `${exportFolder}/1700000000000_report1.csv`,
        title: 'report1.csv',
        mimeType: 'text/csv',
        text: 'Аня;1',
      },
    ]);
    // Sharing sets no timer of its own: even an hour later the file is there.
    await vi.advanceTimersByTimeAsync(3_600_000);
    expect(await files.list(exportFolder)).toEqual(['1700000000000_report1.csv']);
  });

  it('is gone at the next start, printed ones too', async () => {
    await downloadOrShareTextFile('a.txt', 'a', 'text/plain');
    // The empty name falls back to the extension `pdf`.
    await printOrExportHtmlReport('<p>Anna</p>', '');
    expect(received[1]).toMatchObject({ title: 'kalvio-export.pdf', mimeType: 'application/pdf' });
    expect(received[1].uri).toContain(printFolder);
    await purgeTemporaryExportFiles();
    expect([...(await files.list(exportFolder)), ...(await files.list(printFolder))]).toEqual([]);
  });

  it('outlives a sign-out for some minutes, unlike the pictures', async () => {
    const photos = ['ImagePicker', 'ImageManipulator', 'Camera'].map((folder) => files.cacheUri(folder));
    for (const folder of photos) await files.writeText(`${folder}/1.jpg`, 'Anna');
    await downloadOrShareTextFile('backup.json', '{}', 'application/json');

    await clearCacheAtSignOut();

    for (const folder of photos) expect(await files.list(folder)).toEqual([]);
    // One minute of the ten has passed.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await files.list(exportFolder)).toHaveLength(1);
    // The list of files to delete is taken at sign-out. An export made after it is not on that
    // list and survives the timer.
    await downloadOrShareTextFile('next.json', '{}', 'application/json');
    await vi.advanceTimersByTimeAsync(3_600_000);
    expect(await files.list(exportFolder)).toEqual([expect.stringContaining('next.json')]);
  });

  it('does not stay behind when it could not be shared', async () => {
    // Applies to the first call alone. The second passes this check and fails in `share.file`, so
    // both ways of cleaning up are covered.
    vi.spyOn(share, 'isFileSharingAvailable').mockResolvedValueOnce(false);
    expect(await downloadOrShareTextFile('a.txt', 'a', 'text/plain')).toBe(false);
    vi.mocked(share.file).mockRejectedValueOnce(new Error('refused'));
    await expect(printOrExportHtmlReport('<p>Anna</p>', 'a.pdf')).rejects.toThrow('refused');
    expect([...(await files.list(exportFolder)), ...(await files.list(printFolder))]).toEqual([]);
  });

  it('is purged without complaint when the files cannot be deleted', async () => {
    await downloadOrShareTextFile('a.txt', 'a', 'text/plain');
    // Every deletion fails here, not just the first: the purge must swallow the error for both
    // folders.
    vi.spyOn(files, 'delete').mockRejectedValue(new Error('busy'));
    await expect(purgeTemporaryExportFiles()).resolves.toBeUndefined();
  });
});

describe('a file name', () => {
  // Leading dots go before blanks are trimmed, so the dot behind the blanks stays in `.a.b`. Of
  // the long names, `.json` has 5 characters and leaves 91 of 96 for the name, while a dot with
  // ten letters makes 11, one too many for an ending, and is cut off.
  it.each([
    ['a/b\\report:1.csv', undefined, 'report1.csv'],
    ['../../etc/passwd', undefined, 'passwd'],
    ['..', undefined, 'kalvio-export.txt'],
    ['  .a..b\u0007?  ', undefined, '.a.b'],
    ['', 'PDF!', 'kalvio-export.pdf'],
    [undefined, '!', 'kalvio-export.txt'],
    [`${'n'.repeat(195)}.json`, undefined, `${'n'.repeat(91)}.json`],
    [`${'n'.repeat(100)}.${'e'.repeat(10)}`, undefined, 'n'.repeat(96)],
  ])('%j becomes safe', (name, extension, safe) => {
    expect(sanitizeExportFileName(name, extension)).toBe(safe);
  });
});
