import { afterEach, expect, it, vi } from 'vitest';
import { files } from './index';

afterEach(() => vi.unstubAllGlobals());

it('keeps files in folders that go with everything in them', async () => {
  const folder = files.cacheUri('exports');
  await files.writeText(`${folder}/plan.ics`, 'план');
  await files.writeText(`${folder}/old/report.csv`, 'a;b');
  await files.writeText(files.cacheUri('exports-other.txt'), 'stays');

  expect(await files.readText(`${folder}/plan.ics`)).toBe('план');
  expect(await files.getInfo(`${folder}/plan.ics`)).toEqual({ exists: true, size: 8 });
  expect(await files.getInfo(folder)).toEqual({ exists: true, size: 0 });
  expect(await files.list(folder)).toEqual(['plan.ics', 'old']);

  await files.delete(folder);
  expect(await files.getInfo(folder)).toEqual({ exists: false, size: 0 });
  expect(await files.list(folder)).toEqual([]);
  await expect(files.readText(`${folder}/plan.ics`)).rejects.toThrow('no file');
  expect((await files.getInfo(files.cacheUri('exports-other.txt'))).exists).toBe(true);
});

it('downloads with progress, leaves nothing when cancelled and fails with the server', async () => {
  const answers = {
    '/package': new Response('12345', { headers: { 'Content-Length': '5' } }),
    '/gone': new Response('', { status: 404 }),
  };
  vi.stubGlobal('fetch', async (url: keyof typeof answers) => answers[url].clone());
  const uri = files.cacheUri('update.apk');

  const cancelled = files.download('/package', uri, () => {});
  await cancelled.cancel();
  expect(await cancelled.result).toBeNull();
  expect((await files.getInfo(uri)).exists).toBe(false);

  const onProgress = vi.fn();
  expect(await files.download('/package', uri, onProgress).result).toBe(uri);
  expect(onProgress).toHaveBeenLastCalledWith({ bytesWritten: 5, totalBytes: 5 });
  expect((await files.getInfo(uri)).size).toBe(5);

  await expect(files.download('/gone', uri, () => {}).result).rejects.toThrow('404');
});
