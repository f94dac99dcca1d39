// What every command needs before it starts: packages, pictures and melodies. Quick when nothing changed.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const wantedNode = [20, 19, 4];
const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm';

/** Runs a command of the project to its end, with its output shown; fails loudly. */
export function run(command, args, options = {}) {
  const result = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (result.status !== 0) throw new Error(`${[command, ...args].join(' ')} failed`);
}

function checkNode() {
  const have = process.versions.node.split('.').map(Number);
  const difference = wantedNode.map((part, i) => have[i] - part).find((d) => d !== 0) ?? 0;
  if (difference < 0) throw new Error(`Kalvio needs Node ${wantedNode.join('.')} or newer.`);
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
  run(npm, [command, '--no-audit', '--no-fund', '--loglevel=error']);
  writeFileSync(stamp, lock);
}

export function setUp() {
  checkNode();
  installPackages();
  run(process.execPath, ['tools/pictures/build.mjs']);
  run(process.execPath, ['tools/sounds/build.mjs']);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) setUp();
