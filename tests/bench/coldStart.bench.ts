import { execFileSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { type BrowserContext, chromium } from '@playwright/test';
import { test } from 'vitest';
import { todayIso } from '@/core/dates';
import { findBrowser } from '../../tools/browser.mjs';
import { buildWeb } from '../../tools/buildWeb.mjs';
import { serve } from '../../tools/serve.mjs';
import { root } from '../../tools/setup.mjs';
import { createLargeFamily } from '../fixtures/largeFamily';

const RUNS = 15;
const SLOTS = 4000;
const PHONE = { viewport: { width: 412, height: 915 }, locale: 'en-US' };

/** An app of one word on the same stack: what no start can do without. */
function buildEmptyApp(): string {
  const project = mkdtempSync(path.join(tmpdir(), 'empty-app-'));
  cpSync(path.join(root, 'tests/bench/emptyApp'), project, { recursive: true });
  symlinkSync(path.join(root, 'node_modules'), path.join(project, 'node_modules'));
  const expo = path.join(root, 'node_modules/expo/bin/cli');
  execFileSync(process.execPath, [expo, 'export', '-p', 'web', '--output-dir', 'build'], {
    cwd: project,
    env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', NODE_ENV: 'production' },
  });
  return project;
}

/** Gives the time from the request of the page until the tab or the word "Today" has been drawn. */
async function startOnce(context: BrowserContext, address: string): Promise<number> {
  const page = await context.newPage();
  await page.addInitScript(() => {
    const look = () => {
      const today = document.querySelector('[data-testid=nav-today]');
      if (!today?.getClientRects().length) requestAnimationFrame(look);
      else requestAnimationFrame(() => setTimeout(() => performance.mark('usable')));
    };
    look();
  });
  await page.goto(address);
  const usable = () => performance.getEntriesByName('usable')[0]?.startTime;
  const time = await (await page.waitForFunction(usable)).jsonValue();
  await page.close();
  return time ?? 0;
}

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

test('cold start', async () => {
  const emptyProject = buildEmptyApp();
  const empty = await serve(path.join(emptyProject, 'build'), 8140);
  const app = await serve(await buildWeb('web-test'), 8140);
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const used = await browser.newContext(PHONE);
  const fresh = await browser.newContext(PHONE);
  const address = ({ port }: { port: number }) => `http://localhost:${port}/`;

  const page = await used.newPage();
  await page.goto(address(app));
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  const family = createLargeFamily({ slots: SLOTS, courses: 30, todayIso: todayIso() });
  await page.evaluate((snapshot) => window.kalvioTest?.saveFamily(snapshot), family);
  await page.close();

  const times: Record<'app' | 'empty', number[]> = { app: [], empty: [] };
  // In turn, so that whatever else the machine does falls on both.
  for (let i = 0; i < RUNS; i++) {
    times.empty.push(await startOnce(fresh, address(empty)));
    times.app.push(await startOnce(used, address(app)));
  }
  await browser.close();
  app.server.close();
  empty.server.close();
  rmSync(emptyProject, { recursive: true });

  const [ms, unit] = [median(times.app), median(times.empty)];
  console.log(
    `cold start in the browser (an empty app: ${unit.toFixed(0)} ms)\n` +
      `  ${`Today, with a family of ${SLOTS} intakes`.padEnd(52)}${ms.toFixed(2).padStart(9)} ms ${(ms / unit).toFixed(2).padStart(8)} ×`,
  );
});
