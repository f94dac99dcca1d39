import { execFileSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { type Browser, chromium } from '@playwright/test';
import { test } from 'vitest';
import { todayIso } from '@/core/dates';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { findBrowser } from '../../tools/browser.mjs';
import { buildWeb } from '../../tools/buildWeb.mjs';
import { serve } from '../../tools/serve.mjs';
import { root } from '../../tools/setup.mjs';
import { createLargeFamily } from '../fixtures/largeFamily';

const RUNS = 21;
/** One year's use, and the largest family there is. */
const FAMILIES = [
  { slots: 4000, courses: 30 },
  { slots: 20_000, courses: 60 },
];
/** Today can be used once the next intake can be marked, or it says that none is left. */
const USABLE = '[data-testid=hero-next-intake], [data-testid=hero-all-done]';
const DAY_LIST = '[data-testid^=slot-card-]';
const ONE_WORD = '[data-testid=nav-today]';
const PHONE = { viewport: { width: 412, height: 915 }, locale: 'en-US' };

/** What the empty app has in common with this one: how it is built, and the database and secure store below it. */
const STACK = [
  'babel.config.js',
  'metro.config.js',
  'settings.ts',
  'tsconfig.json',
  'public/NOTICES.txt',
  'tools/buildVariables.js',
  'tools/notices.js',
  'src/core',
  'src/platform',
  'src/texts',
];

/** An app of one word on the same stack: what no start can do without. Answers its folder. */
function buildEmptyApp(): string {
  const project = mkdtempSync(path.join(tmpdir(), 'empty-app-'));
  for (const entry of STACK) cpSync(path.join(root, entry), path.join(project, entry), { recursive: true });
  cpSync(path.join(root, 'tests/bench/emptyApp'), project, { recursive: true });
  // On Windows only a junction needs no administrator.
  symlinkSync(path.join(root, 'node_modules'), path.join(project, 'node_modules'), 'junction');
  const expo = path.join(root, 'node_modules/expo/bin/cli');
  execFileSync(process.execPath, [expo, 'export', '-p', 'web', '--output-dir', 'build'], {
    cwd: project,
    env: {
      ...process.env,
      CI: '1',
      EXPO_OFFLINE: '1',
      EXPO_NO_TELEMETRY: '1',
      NODE_ENV: 'production',
      // With a cache of its own: the shared one remembers where the routes of other projects are.
      TMPDIR: project,
      TEMP: project,
    },
  });
  return project;
}

/** A browser profile of its own, in which an app is started again and again. */
async function openProfile(browser: Browser, port: number) {
  const context = await browser.newContext(PHONE);
  const address = `http://localhost:${port}/`;
  return {
    async bringIn(family: AppSnapshot) {
      const page = await context.newPage();
      await page.goto(address);
      await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
      await page.evaluate((snapshot) => window.kalvioTest?.saveFamily(snapshot), family);
      await page.close();
    },
    /** Gives the times from the request of the page until each of these has been drawn. */
    async start(selectors: string[]): Promise<number[]> {
      const page = await context.newPage();
      await page.addInitScript((awaited) => {
        const look = (selector: string) => {
          const isThere = document.querySelector(selector)?.getClientRects().length;
          if (!isThere) requestAnimationFrame(() => look(selector));
          else requestAnimationFrame(() => setTimeout(() => performance.mark(selector)));
        };
        awaited.forEach(look);
      }, selectors);
      await page.goto(address);
      const timesOf = (awaited: string[]) => {
        const times = awaited.flatMap((name) => performance.getEntriesByName(name)[0]?.startTime ?? []);
        return times.length === awaited.length ? times : null;
      };
      const times = await (await page.waitForFunction(timesOf, selectors)).jsonValue();
      await page.close();
      return times ?? [];
    },
  };
}

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

test('cold start', async () => {
  const emptyProject = buildEmptyApp();
  const empty = await serve(path.join(emptyProject, 'build'), 8140);
  const app = await serve(await buildWeb('web-test'), 8140);
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const emptyProfile = await openProfile(browser, empty.port);
  const families = [];
  for (const size of FAMILIES) {
    const profile = await openProfile(browser, app.port);
    await profile.bringIn(createLargeFamily({ ...size, todayIso: todayIso() }));
    families.push({ slots: size.slots, profile, runs: [] as number[][] });
  }

  const emptyTimes: number[] = [];
  // In turn, so that whatever else the machine does falls on all.
  for (let run = 0; run < RUNS; run++) {
    emptyTimes.push(...(await emptyProfile.start([ONE_WORD])));
    for (const { profile, runs } of families) runs.push(await profile.start([USABLE, DAY_LIST]));
  }
  await browser.close();
  app.server.close();
  empty.server.close();
  rmSync(emptyProject, { recursive: true });

  const unit = median(emptyTimes);
  const report = (name: string, ms: number) =>
    console.log(
      `  ${name.padEnd(52)}${ms.toFixed(2).padStart(9)} ms ${(ms / unit).toFixed(2).padStart(8)} ×`,
    );
  console.log(`cold start in the browser (an empty app of the same stack: ${unit.toFixed(0)} ms)`);
  for (const { slots, runs } of families) {
    report(`Today, with a family of ${slots} intakes`, median(runs.map(([usable]) => usable)));
    report("  the day's list below the next intake", median(runs.map(([, list]) => list)));
  }
});
