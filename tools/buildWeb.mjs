// Builds the browser app, unless it stands already from the same sources.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';
import path from 'node:path';
import { buildVariables } from './buildVariables.js';
import { addOfflineWorker } from './offline/addOfflineWorker.mjs';
import { root } from './setup.mjs';
import { speedUpStart } from './speedUpStart.mjs';

const inputs = [
  'src',
  'assets',
  'public',
  'package.json',
  'package-lock.json',
  'babel.config.js',
  'tsconfig.json',
  'app.config.ts',
  'settings.ts',
  'metro.config.js',
  'tools',
  // Expo reads the environment from these too.
  '.env',
  '.env.local',
  '.env.production',
  '.env.production.local',
];

function* filesUnder(entry) {
  const full = path.join(root, entry);
  if (!existsSync(full)) return;
  if (statSync(full).isDirectory()) {
    for (const name of readdirSync(full).sort()) yield* filesUnder(path.join(entry, name));
  } else if (!/\.test\.tsx?$/.test(entry)) yield entry;
}

/** A digest of all that the build is made of. */
function fingerprint(env) {
  const hash = createHash('sha256').update(JSON.stringify(env));
  for (const variable of buildVariables()) hash.update(variable);
  for (const input of inputs) {
    for (const file of filesUnder(input)) hash.update(file).update(readFileSync(path.join(root, file)));
  }
  return hash.digest('hex').slice(0, 12);
}

const KEPT_BUILDS = 4;

/** Clears away all but the newest builds: somebody may still be looking at one of those. */
function dropOldBuilds(folder) {
  const age = (name) => statSync(path.join(folder, name)).mtimeMs;
  const builds = readdirSync(folder).sort((a, b) => age(b) - age(a));
  for (const name of builds.slice(KEPT_BUILDS))
    rmSync(path.join(folder, name), { recursive: true, force: true });
}

/** Tests that need an account server have this address lead to one (`tests/browser/accountServer.ts`). */
const TEST_SERVER = 'http://server.localhost';

/**
 * Answers the folder of the build. The test build carries a hook by which tests bring in a family; the app's own
 * build has none.
 * @param {'web' | 'web-test'} name
 */
export async function buildWeb(name) {
  const env =
    name === 'web-test' ? { EXPO_PUBLIC_KALVIO_TEST_HOOK: '1', KALVIO_WEB_ORIGIN: TEST_SERVER } : {};
  const folder = path.join(root, 'dist', name);
  const output = path.join(folder, fingerprint(env));
  if (existsSync(output)) {
    utimesSync(output, new Date(), new Date());
    return output;
  }
  // A build that was broken off must never be taken for a whole one.
  const unfinished = `${output}-${process.pid}`;
  await exportApp(['-p', 'web', '--output-dir', path.relative(root, unfinished)], env);
  speedUpStart(unfinished);
  addOfflineWorker(unfinished);
  if (existsSync(output)) rmSync(unfinished, { recursive: true, force: true });
  else renameSync(unfinished, output);
  dropOldBuilds(folder);
  return output;
}

/** `expo export` with its output held back unless it fails. */
export function exportApp(args, env = {}) {
  return new Promise((resolve, reject) => {
    const child = spawn(process.execPath, ['node_modules/expo/bin/cli', 'export', ...args], {
      cwd: root,
      env: {
        ...process.env,
        CI: '1',
        EXPO_OFFLINE: '1',
        EXPO_NO_TELEMETRY: '1',
        NODE_ENV: 'production',
        ...env,
      },
    });
    let output = '';
    child.stdout.on('data', (chunk) => (output += chunk));
    child.stderr.on('data', (chunk) => (output += chunk));
    child.on('close', (code) =>
      code === 0
        ? resolve(output)
        : reject(new Error(`expo export ${args.join(' ')} failed\n${output.slice(-6000)}`)),
    );
  });
}
