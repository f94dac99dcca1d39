// Finds a Chromium for the browser tests, and installs one where there is none.
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';
import { root } from './setup.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
const ending = process.platform === 'win32' ? '.exe' : '';

function onPath() {
  for (const folder of (process.env.PATH ?? '').split(path.delimiter)) {
    for (const name of names) {
      const file = path.join(folder, name + ending);
      if (existsSync(file)) return file;
    }
  }
  return null;
}

async function ofPlaywright() {
  const { chromium } = await import('@playwright/test');
  const file = chromium.executablePath();
  return file && existsSync(file) ? file : null;
}

const attempt = (command, args) =>
  spawnSync(command, args, {
    cwd: root,
    stdio: 'ignore',
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  }).status === 0;

/** The browser named by KALVIO_CHROMIUM, one on PATH, Playwright's own, or a freshly installed one. */
export async function findBrowser() {
  const named = process.env.KALVIO_CHROMIUM;
  if (named) {
    if (!existsSync(named)) throw new Error(`KALVIO_CHROMIUM names no file: ${named}`);
    return named;
  }
  const present = onPath() ?? (await ofPlaywright());
  if (present) return present;

  console.log('Installing a browser for the tests…');
  const isRoot = process.getuid?.() === 0;
  if (isRoot && attempt('apt-get', ['update']) && attempt('apt-get', ['install', '-y', 'chromium'])) {
    const installed = onPath();
    if (installed) return installed;
  }
  attempt(process.execPath, ['node_modules/@playwright/test/cli.js', 'install', 'chromium']);
  const downloaded = await ofPlaywright();
  if (downloaded) return downloaded;
  throw new Error('No Chromium: install one, or name it in KALVIO_CHROMIUM.');
}
