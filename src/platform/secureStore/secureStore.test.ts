import 'fake-indexeddb/auto';
import { forceCloseDatabase, IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, it, vi } from 'vitest';
import { createEncryptedStore } from './encryptedStore';

beforeEach(() => {
  globalThis.indexedDB = new IDBFactory();
});

function readAll(storeName: string): Promise<unknown[]> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('kalvio-secure-store');
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const request = opening.result.transaction(storeName).objectStore(storeName).getAll();
      request.onsuccess = () => resolve(request.result);
    };
  });
}

it('keeps items for the next start and stores neither them nor the key in the clear', async () => {
  const first = createEncryptedStore();
  expect(await first.get('token')).toBeNull();
  await Promise.all([first.set('token', 'geheim · секрет'), first.set('empty', '')]);

  const next = createEncryptedStore();
  expect(await next.get('token')).toBe('geheim · секрет');
  expect(await next.get('empty')).toBe('');

  const [key] = (await readAll('keys')) as CryptoKey[];
  expect(key.extractable).toBe(false);
  const stored = (await readAll('items')) as { data: ArrayBuffer }[];
  expect(stored.map(({ data }) => Buffer.from(data).toString())).not.toContainEqual(
    expect.stringContaining('geheim'),
  );

  await next.delete('token');
  expect(await first.get('token')).toBeNull();
});

it('agrees on one key when two tabs start for the first time together', async () => {
  const [one, other] = [createEncryptedStore(), createEncryptedStore()];
  await Promise.all([one.set('a', '1'), other.set('b', '2')]);
  expect(await Promise.all([other.get('a'), one.get('b')])).toEqual(['1', '2']);
});

it('opens anew when the browser has closed its connection', async () => {
  const opened = vi.spyOn(indexedDB, 'open');
  const store = createEncryptedStore();
  await store.set('token', 'secret');
  forceCloseDatabase(opened.mock.results[0].value.result);
  expect(await store.get('token')).toBe('secret');
});

it('opens through a new frame what Safari refuses the page from then on', async () => {
  const opened = vi.spyOn(indexedDB, 'open');
  const store = createEncryptedStore();
  await store.set('token', 'secret');
  forceCloseDatabase(opened.mock.results[0].value.result);

  const frame = { contentWindow: { indexedDB } };
  vi.stubGlobal('document', { createElement: () => frame, body: { append() {} } });
  const refused = {
    error: new DOMException('', 'UnknownError'),
    set onerror(tell: () => void) {
      queueMicrotask(tell);
    },
  };
  vi.stubGlobal('indexedDB', { open: () => refused });
  expect(await store.get('token')).toBe('secret');
  vi.unstubAllGlobals();
});

it('ends each transaction with its request: Safari may keep the page before the answer comes', async () => {
  const begun = vi.spyOn(IDBDatabase.prototype, 'transaction');
  const ended = vi.spyOn(IDBTransaction.prototype, 'commit');
  const store = createEncryptedStore();
  await store.set('token', 'secret');
  expect(await store.get('token')).toBe('secret');
  expect(ended.mock.contexts).toEqual(begun.mock.results.map(({ value }) => value));
});

it('takes an item for lost whose key is lost', async () => {
  await createEncryptedStore().set('token', 'secret');
  await new Promise((resolve) => {
    const opening = indexedDB.open('kalvio-secure-store');
    opening.onsuccess = () => {
      const clearing = opening.result.transaction('keys', 'readwrite').objectStore('keys').clear();
      clearing.onsuccess = resolve;
    };
  });
  const store = createEncryptedStore();
  expect(await store.get('token')).toBeNull();
  await store.set('token', 'new');
  expect(await store.get('token')).toBe('new');
});
