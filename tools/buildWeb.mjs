// Builds the browser app into dist/<name>, unless nothing that it is made of has changed.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { root } from './setup.mjs';

const inputs = ['src', 'assets', 'public', 'package-lock.json', 'app.config.ts', 'settings.ts', 'metro.config.js'];

function* filesUnder(entry) {
  const full = path.join(root, entry);
  if (!existsSync(full)) return;
  if (statSync(full).isDirectory()) {
    for (const name of readdirSync(full).sort()) yield* filesUnder(path.join(entry, name));
  } else if (!/\.test\.tsx?$/.test(entry)) yield entry;
}

function fingerprint(env) {
  const hash = createHash('sha256').update(JSON.stringify(env));
  for (const [name, value] of Object.entries(process.env)) {
    if (name.startsWith('KALVIO_')) hash.update(`${name}=${value}`);
  }
  for (const input of inputs) {
    for (const file of filesUnder(input)) hash.update(file).update(readFileSync(path.join(root, file)));
  }
  return hash.digest('hex');
}

/**
 * The test build carries a hook by which tests bring in a family and move the clock; the app's own build has none.
 * @param {'web' | 'web-test'} name
 */
export async function buildWeb(name) {
  const env = name === 'web-test' ? { EXPO_PUBLIC_KALVIO_TEST_HOOK: '1' } : {};
  const output = path.join(root, 'dist', name);
  const stamp = path.join(output, '.fingerprint');
  const wanted = fingerprint(env);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return output;

  rmSync(output, { recursive: true, force: true });
  mkdirSync(output, { recursive: true });
  await exportApp(['-p', 'web', '--output-dir', `dist/${name}`], env);
  writeFileSync(stamp, wanted);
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
