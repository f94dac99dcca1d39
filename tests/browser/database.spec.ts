import { expect, type Page } from '@playwright/test';
import type { EngineAnswer, EngineMethod } from '../../src/platform/database/engineCalls';
import { CONTENTS_OFFSET, flipBit } from './flipBit';
import { test } from './test';

/*
 * The database worker as the browser build carries it, on the origin's real files. The page beside it is not the
 * app, which would start a worker of its own.
 */

const keyHex = 'ab'.repeat(32);

/** Asks the app itself under which name the build carries the worker. */
async function findWorker(page: Page): Promise<string> {
  const [worker] = await Promise.all([page.waitForEvent('worker'), page.goto('/')]);
  return worker.url();
}

/** `fault` is code that runs in the worker before its own. */
async function openPage(page: Page, worker: string, fault = ''): Promise<void> {
  await page.goto('/metadata.json');
  await page.route(
    worker,
    async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, body: `${fault};${await response.text()}` });
    },
    { times: 1 },
  );
  await page.evaluate((address) => {
    Object.assign(window, { databaseWorker: new Worker(address) });
  }, worker);
}

/** The first save gets so many changes to its files done, each later save one more. None beyond them arrives. */
const savesCutOffAfter = (changes: number, cutOff = "throw new Error('cut off')") => `{
  let allowed = ${changes};
  let left = Infinity;
  const files = FileSystemSyncAccessHandle.prototype;
  for (const name of ['write', 'truncate']) {
    const change = files[name];
    files[name] = function (...args) {
      if (left-- <= 0) ${cutOff};
      return change.apply(this, args);
    };
  }
  addEventListener('message', ({ data }) => (left = data.method === 'transaction' ? allowed++ : Infinity));
}`;

/** One of the files cannot be opened at the first try, as when the page's former self has not quite let go of it. */
const oneFileBusy = (toldAfterMs: number) => `{
  const open = FileSystemFileHandle.prototype.createSyncAccessHandle;
  let tries = 0;
  FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
    if (this.name.startsWith('.') || ++tries !== 3) return open.call(this);
    await new Promise((resolve) => setTimeout(resolve, ${toldAfterMs}));
    throw new DOMException('The file is busy', 'NoModificationAllowedError');
  };
}`;

/** Files are closed when the page asks for it, as Safari does when the process behind them ends. */
const FILES_CLOSED = `{
  const open = FileSystemFileHandle.prototype.createSyncAccessHandle;
  const opened = [];
  FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
    const file = await open.call(this);
    opened.push(file);
    return file;
  };
  addEventListener('message', (event) => {
    if (!event.data.closeFiles) return;
    event.stopImmediatePropagation();
    for (const file of opened.splice(0).slice(-event.data.closeFiles)) file.close();
  });
}`;

/** Gives the worker's result, or its failure's message. */
function call(page: Page, method: EngineMethod, ...args: unknown[]): Promise<unknown> {
  return page.evaluate(
    async (request) => {
      const { databaseWorker } = window as unknown as { databaseWorker: Worker };
      const answer = await new Promise<EngineAnswer>((resolve) => {
        databaseWorker.onmessage = ({ data }) => resolve(data);
        databaseWorker.postMessage(request);
      });
      return 'failure' in answer ? answer.failure.message : answer.result;
    },
    { id: 1, method, args },
  );
}

/** The very first start gets no further than to make one file. */
const CLOSED_AFTER_ONE_FILE = `{
  const find = FileSystemDirectoryHandle.prototype.getFileHandle;
  let made = 0;
  FileSystemDirectoryHandle.prototype.getFileHandle = async function (name, options) {
    if (!name.startsWith('.') && made++ > 0) throw new Error('closed');
    return find.call(this, name, options);
  };
}`;

test('the encrypted database outlives the page and opens only with its key, in one tab at a time', async ({
  context,
  page,
}) => {
  const worker = await findWorker(page);
  await openPage(page, worker);
  expect(await call(page, 'open', 'family.db', keyHex)).toMatchObject({ handle: 1 });
  await call(page, 'exec', 1, 'CREATE TABLE notes (text TEXT)');
  await call(page, 'transaction', 1, [{ sql: 'INSERT INTO notes VALUES (?)', params: ['таблетка'] }]);

  const otherTab = await context.newPage();
  await openPage(otherTab, worker);
  expect(await call(otherTab, 'open', 'family.db', keyHex)).toBe('The data is open in another tab');

  await openPage(page, worker);
  expect(await call(page, 'exists', 'family.db')).toBe(true);
  expect(await call(page, 'open', 'family.db', 'cd'.repeat(32))).toContain('file is not a database');
  expect(await call(page, 'open', 'family.db')).toContain('file is not a database');
  expect(await call(page, 'open', 'family.db', keyHex)).toMatchObject({ handle: 1 });
  expect(await call(page, 'all', 1, { sql: 'SELECT text FROM notes', params: [] })).toEqual([
    { text: 'таблетка' },
  ]);

  await page.close();
  await call(otherTab, 'delete', 'family.db');
  expect(await call(otherTab, 'exists', 'family.db')).toBe(false);
});

/** Of several pages, like a family. */
const longText = (letter: string) => letter.repeat(150_000);
const saveText = (page: Page, letter: string) =>
  call(page, 'transaction', 1, [
    { sql: 'CREATE TABLE IF NOT EXISTS family (id INTEGER PRIMARY KEY, text TEXT)', params: [] },
    { sql: 'INSERT OR REPLACE INTO family VALUES (1, ?)', params: [longText(letter)] },
  ]);
const readLetters = (page: Page) =>
  call(page, 'all', 1, {
    sql: 'SELECT substr(text, 1, 1) AS letter, length(replace(text, substr(text, 1, 1), ?)) AS others FROM family',
    params: [''],
  });

test('a save that is cut off at any point leaves what was there before', async ({ page }) => {
  test.slow();
  const worker = await findWorker(page);
  // The first save of all, and one that replaces it.
  for (const [letter, before] of [
    ['a', expect.stringContaining('no such table')],
    ['b', [{ letter: 'a', others: 0 }]],
  ] as const) {
    let changes = 0;
    for (; ; changes++) {
      await openPage(page, worker, savesCutOffAfter(changes));
      expect(await call(page, 'open', 'family.db', keyHex), `cut off before change ${changes}`).toMatchObject(
        {
          handle: 1,
        },
      );
      expect(await readLetters(page), `cut off before change ${changes}`).toEqual(before);
      const failure = await saveText(page, letter);
      if (!failure) break;
    }
    expect(changes).toBeGreaterThan(5);
    expect(await readLetters(page)).toEqual([{ letter, others: 0 }]);
  }
});

for (const [what, cutOff] of [
  ['a disk that fails', undefined],
  ['files that the browser closes', 'this.close()'],
]) {
  test(`after ${what} at any point of a save, the open app reads what was there and saves again`, async ({
    page,
  }) => {
    const worker = await findWorker(page);
    await openPage(page, worker);
    await call(page, 'open', 'family.db', keyHex);
    await saveText(page, 'a');

    await openPage(page, worker, savesCutOffAfter(0, cutOff));
    await call(page, 'open', 'family.db', keyHex);
    let failures = 0;
    while (await saveText(page, 'b')) {
      failures += 1;
      expect(await readLetters(page), `failure ${failures}`).toEqual([{ letter: 'a', others: 0 }]);
    }
    expect(failures).toBeGreaterThan(5);

    await openPage(page, worker);
    await call(page, 'open', 'family.db', keyHex);
    expect(await readLetters(page)).toEqual([{ letter: 'b', others: 0 }]);
  });
}

test('files that the browser closes under the open app are opened anew, unless their data was cleared', async ({
  page,
}) => {
  const worker = await findWorker(page);
  await openPage(page, worker, FILES_CLOSED);
  await call(page, 'open', 'family.db', keyHex);
  const closeFiles = (count: number) =>
    page.evaluate((closeFiles) => {
      (window as unknown as { databaseWorker: Worker }).databaseWorker.postMessage({ closeFiles });
    }, count);
  // All of them, or one while the news of the others is still on its way.
  for (const [letter, count] of [
    ['a', Infinity],
    ['b', 1],
    ['c', Infinity],
  ] as const) {
    await closeFiles(count);
    expect(await saveText(page, letter)).toBeUndefined();
    expect(await readLetters(page)).toEqual([{ letter, others: 0 }]);
  }
  expect(await call(page, 'all', 1, { sql: 'PRAGMA secure_delete', params: [] })).toEqual([
    { secure_delete: 1 },
  ]);

  await closeFiles(Infinity);
  const clearData = async () =>
    (await navigator.storage.getDirectory()).removeEntry('.opfs-sahpool', { recursive: true });
  await expect.poll(() => page.evaluate(clearData).then(() => 'cleared', String)).toBe('cleared');
  expect(await saveText(page, 'd')).toBe('The database is closed');
  expect(await call(page, 'exists', 'family.db')).toBe(false);
});

test('one wrong bit costs no data, wherever it stands', async ({ page }) => {
  const worker = await findWorker(page);
  await openPage(page, worker);
  await call(page, 'open', 'family.db', keyHex);
  await saveText(page, 'a');

  // In the name that the file has in the browser's pool, its flags and their digest.
  for (const position of [0, 3, 400, 513, 515, 518]) {
    await flipBit(page, 'family.db', position);
    await openPage(page, worker);
    expect(await call(page, 'open', 'family.db', keyHex), `bit at ${position}`).toMatchObject({ handle: 1 });
    expect(await readLetters(page)).toEqual([{ letter: 'a', others: 0 }]);
  }

  // In the contents it is found out, and nothing is deleted: with the bit turned back, all is there.
  for (const failure of [/not a database/, null]) {
    await flipBit(page, 'family.db', CONTENTS_OFFSET + 500);
    await openPage(page, worker);
    const answer = await call(page, 'open', 'family.db', keyHex);
    if (failure) expect(answer).toMatch(failure);
    else expect(await readLetters(page)).toEqual([{ letter: 'a', others: 0 }]);
  }
});

for (const [when, toldAfterMs] of [
  ['before', 0],
  ['after', 300],
] as const) {
  test(`a file that turns out busy ${when} the others are open costs no data, and opens at a later try`, async ({
    page,
  }) => {
    const worker = await findWorker(page);
    await openPage(page, worker);
    await call(page, 'open', 'family.db', keyHex);
    await saveText(page, 'a');

    await openPage(page, worker, oneFileBusy(toldAfterMs));
    await expect.poll(() => call(page, 'open', 'family.db', keyHex)).toMatchObject({ handle: 1 });
    expect(await readLetters(page)).toEqual([{ letter: 'a', others: 0 }]);
  });
}

test('a first start that was cut off does not keep later ones from saving', async ({ browser, page }) => {
  const worker = await findWorker(page);
  const newDevice = await browser.newPage();
  await openPage(newDevice, worker, CLOSED_AFTER_ONE_FILE);
  expect(await call(newDevice, 'exists', 'family.db')).toBe('closed');

  await openPage(newDevice, worker);
  await call(newDevice, 'open', 'family.db', keyHex);
  await saveText(newDevice, 'a');
  expect(await readLetters(newDevice)).toEqual([{ letter: 'a', others: 0 }]);
  await newDevice.close();
});
