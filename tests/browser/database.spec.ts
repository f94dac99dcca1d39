import { expect, type Page, test } from '@playwright/test';
import type { EngineAnswer, EngineMethod } from '../../src/platform/database/engineCalls';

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

async function openPage(page: Page, worker: string): Promise<void> {
  await page.goto('/metadata.json');
  await page.evaluate((address) => {
    Object.assign(window, { databaseWorker: new Worker(address) });
  }, worker);
}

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
