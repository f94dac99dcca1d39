// The app without its server. These tests serve the build themselves, so that they can take the server away.
import { cpSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import type { Server } from 'node:http';
import path from 'node:path';
import { expect, type Page } from '@playwright/test';
import { aCourse, aMedicine, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test as base } from './test';

const SCRIPTS = '_expo/static/js/web';

interface Site {
  build: string;
  address: string;
  start(build: string): Promise<void>;
  stop(): Promise<void>;
}

const test = base.extend<{ site: Site }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names of the fixtures from the pattern.
  async site({}, use) {
    const { buildWeb } = await import('../../tools/buildWeb.mjs');
    const { serve } = await import('../../tools/serve.mjs');
    const build: string = await buildWeb('web-test');
    let running: { server: Server; port: number } = await serve(build, 0);
    const site: Site = {
      build,
      address: `http://localhost:${running.port}`,
      async start(folder) {
        running = await serve(folder, running.port, { tries: 0 });
      },
      stop: () => new Promise((resolve) => running.server.close(() => resolve()).closeAllConnections()),
    };
    await use(site);
    await site.stop();
  },
  baseURL: ({ site }, use) => use(site.address),
});

const family = aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Bisoprolol' })], medications: [aCourse()] });

/** Waits until the build of this page is the one that is kept. */
async function untilKept(page: Page): Promise<void> {
  await page.waitForFunction(
    () => {
      const worker = navigator.serviceWorker.controller;
      const name = document.querySelector<HTMLMetaElement>('meta[name="offline-worker"]')?.content;
      return worker?.state === 'activated' && new URL(worker.scriptURL).pathname === name;
    },
    null,
    { timeout: 40_000 },
  );
}

/** The same app under another title, with another file for the cabinet's screen. */
async function makeNextBuild(build: string, next: string): Promise<string> {
  const { addOfflineWorker } = await import('../../tools/offline/addOfflineWorker.mjs');
  cpSync(build, next, { recursive: true });
  const scripts = path.join(next, SCRIPTS);
  const page = path.join(next, 'index.html');
  for (const name of readdirSync(scripts)) {
    const file = path.join(scripts, name);
    const code = readFileSync(file, 'utf8');
    writeFileSync(file, code.replace(/\/(CabinetScreen|main)-/g, '/$1-next'));
    renameSync(file, path.join(scripts, name.replace(/^(CabinetScreen|main)-/, '$1-next')));
  }
  const html = readFileSync(page, 'utf8');
  writeFileSync(page, html.replaceAll('/main-', '/main-next').replace('<body>', '<body data-build="next">'));
  addOfflineWorker(next);
  return next;
}

test('once it was opened, the app opens and every screen works with the server gone', async ({
  page,
  site,
}) => {
  await openFamily(page, family);
  await untilKept(page);
  await site.stop();
  // What the browser happens to have in its own cache proves nothing.
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache');

  await page.getByTestId('nav-cabinet').click();
  await expect(page.getByText('Bisoprolol').first()).toBeVisible();

  await page.goto('/profile/reminders');
  await expect(page.getByRole('heading', { name: 'Sound & Quiet Hours' })).toBeVisible();
  await page.getByRole('switch', { name: 'Vibration' }).uncheck();
  await page.evaluate(() => window.kalvioTest?.store.getState().setThemeMode('LIGHT'));
  await page.reload();
  await expect(page.getByRole('switch', { name: 'Vibration' })).not.toBeChecked();

  const needed = readdirSync(site.build, { recursive: true, encoding: 'utf8' }).filter((name) =>
    /^(_expo|assets)\b.*\.(js|css|wasm|png|wav|ttf)$|^NOTICES/.test(name),
  );
  const answered = await page.evaluate(
    (names) =>
      Promise.all(
        names.map((name) =>
          fetch(`/${name}`).then(
            ({ ok }) => ok,
            () => false,
          ),
        ),
      ),
    needed,
  );
  expect(needed).toContain('NOTICES.txt');
  expect(needed.filter((_, index) => !answered[index])).toEqual([]);
});

test('a new build takes over at the next start, and leaves the open page its own files', async ({
  page,
  site,
}, testInfo) => {
  await openFamily(page, family);
  await untilKept(page);
  await site.stop();
  await site.start(await makeNextBuild(site.build, testInfo.outputPath('next')));

  const second = await page.context().newPage();
  await second.goto('/');
  await expect(second.getByText(/Another tab of this browser/)).toBeVisible();
  await second.close();
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache');
  await page.getByTestId('nav-cabinet').click();
  await expect(page.getByText('Bisoprolol').first()).toBeVisible();

  await page.goto('/');
  await expect(page.locator('body')).toHaveAttribute('data-build', 'next');
  await untilKept(page);
  await site.stop();
  await page.goto('/cabinet');
  await expect(page.locator('body')).toHaveAttribute('data-build', 'next');
  await expect(page.getByText('Bisoprolol').first()).toBeVisible();
});

base('the browser is asked to keep the data once there is a family', async ({ page }) => {
  let asked = 0;
  await page.exposeFunction('noteAsked', () => ++asked > 0);
  await page.addInitScript('navigator.storage.persist = () => noteAsked()');
  await page.goto('/');
  const continueOffline = page.getByRole('button', { name: 'Continue offline without account' });
  await expect(continueOffline).toBeVisible();
  expect(asked).toBe(0);
  await continueOffline.click();
  await expect.poll(() => asked).toBe(1);
});
