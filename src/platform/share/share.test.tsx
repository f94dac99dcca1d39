import { fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { files } from '../files';
import { share } from './index';

/** The browser's share sheet, which takes no JSON files. */
function offerShareSheet(outcome: () => Promise<void>) {
  const open = vi.fn(outcome);
  const canShare = (content: ShareData) => !content.files?.some((file) => file.type.includes('json'));
  Object.assign(navigator, { canShare, share: open });
  return open;
}

afterEach(() => {
  Object.assign(navigator, { canShare: undefined, share: undefined, clipboard: undefined });
  vi.restoreAllMocks();
});

it('takes a dismissed share sheet as the end of sharing', async () => {
  const open = offerShareSheet(() => Promise.reject(new DOMException('', 'AbortError')));
  await share.text('list', 'Shopping');
  expect(open).toHaveBeenCalledWith({ text: 'list', title: 'Shopping' });
  expect(document.querySelector('dialog')).toBeNull();
});

it.each([
  ['there is no share sheet', () => {}],
  [
    'the press was too long ago',
    () => offerShareSheet(() => Promise.reject(new DOMException('', 'NotAllowedError'))),
  ],
])('shows the text to copy when %s', async (_, prepare) => {
  prepare();
  const writeText = vi.fn(async () => {});
  Object.assign(navigator, { clipboard: { writeText } });
  const shared = share.text('code\nFAM-1');
  fireEvent.click(await screen.findByRole('button', { name: '⧉' }));
  await shared;
  expect(writeText).toHaveBeenCalledWith('code\nFAM-1');
  expect(document.querySelector('dialog')).toBeNull();
});

it('downloads a file that the share sheet refuses, under the name that was asked for', async () => {
  const open = offerShareSheet(async () => {});
  Object.assign(URL, { createObjectURL: () => 'blob:file', revokeObjectURL() {} });
  const names: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download);
  });
  const uri = files.cacheUri('exports/1_backup.json');
  await files.writeText(uri, '{}');

  await share.file(uri, { mimeType: 'application/json', title: 'backup.json' });
  expect(names).toEqual(['backup.json']);
  await share.file(uri, { mimeType: 'text/csv', title: 'report.csv' });
  expect(open).toHaveBeenCalledOnce();
  expect(names).toHaveLength(1);
});

it('hands out a file with the byte-order mark that it begins with', async () => {
  const open = offerShareSheet(async () => {});
  const uri = files.cacheUri('exports/1_report.csv');
  await files.writeText(uri, '\uFEFFДата');
  await share.file(uri, { mimeType: 'text/csv', title: 'report.csv' });
  expect(open).toHaveBeenCalledExactlyOnceWith({ files: [expect.objectContaining({ size: 11 })] });
});
