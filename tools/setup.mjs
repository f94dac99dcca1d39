// What every command needs before it starts: packages, pictures and melodies. Quick when nothing changed.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

// Packages load one another in a way that older versions do not know. Checked here, for every tool that imports this.
if (!process.features.require_module) {
  console.error(`Kalvio needs Node 20.19.4, 22.13 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Runs a command of the project to its end, with its output shown; fails loudly. */
export function run(command, args, options = {}) {
  const result = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (result.status !== 0) throw new Error(`${[command, ...args].join(' ')} failed`);
}

function installPackages() {
  const lock = createHash('sha256')
    .update(readFileSync(path.join(root, 'package-lock.json')))
    .digest('hex');
  const stamp = path.join(root, 'node_modules', '.kalvio-lock');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return;
  console.log('Installing packages…');
  // `npm ci` empties the folder first, under the feet of whatever runs from it.
  const command = existsSync(path.join(root, 'node_modules')) ? 'install' : 'ci';
  // On Windows npm is a script, which only a shell starts.
  run(`npm ${command} --no-audit --no-fund --loglevel=error`, [], { shell: true });
  writeFileSync(stamp, lock);
}

export function setUp() {
  installPackages();
  run(process.execPath, ['tools/pictures/build.mjs']);
  run(process.execPath, ['tools/sounds/build.mjs']);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) setUp();
