// Writes the app's pictures into assets/icons-3d. A picture is drawn again only when what it is made of has changed.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { pictures } from './catalogue.mjs';

const here = dirname(fileURLToPath(import.meta.url));
const root = join(here, '../..');
const output = join(root, 'assets/icons-3d');
const emojiPackage = join(root, 'node_modules/@lobehub/fluent-emoji-3d');
const stampFile = join(output, 'stamp.json');

/** Pixels of an edge: three times the largest size at which the app shows it, as far as the sources allow. */
function edgeOf(folder, key) {
  if (folder === 'launcher') return key === 'notification-icon' ? 96 : 1024;
  return /^(ach-|fallback_|fam-group|fam-pet-|app-icon)/.test(key) ? 256 : 192;
}

const common = [readFileSync(join(here, 'compose.mjs')), readFileSync(join(emojiPackage, 'package.json'))];
function stampOf(layers, edge) {
  const hash = createHash('md5');
  for (const part of [...common, JSON.stringify(layers), String(edge)]) hash.update(part);
  return hash.digest('hex');
}

const wanted = Object.entries(pictures).flatMap(([folder, keys]) =>
  Object.entries(keys).map(([key, layers]) => {
    const edge = edgeOf(folder, key);
    return { file: join(folder, `${key}.png`), layers, edge, stamp: stampOf(layers, edge) };
  }),
);
const stamps = existsSync(stampFile) ? JSON.parse(readFileSync(stampFile, 'utf8')) : {};
const present = existsSync(output) ? new Set(readdirSync(output, { recursive: true })) : new Set();
const stale = wanted.filter(({ file, stamp }) => stamps[file] !== stamp || !present.has(file));

if (stale.length > 0) {
  for (const folder of Object.keys(pictures)) mkdirSync(join(output, folder), { recursive: true });
  const { compose } = await import('./compose.mjs');
  await Promise.all(
    stale.map(async ({ file, layers, edge }) =>
      writeFileSync(join(output, file), await compose(layers, edge, join(emojiPackage, 'assets'))),
    ),
  );
}

const names = new Set(wanted.map(({ file }) => file));
const left = [...present].filter((file) => file.endsWith('.png') && !names.has(file));
for (const file of left) rmSync(join(output, file));

if (stale.length + left.length > 0) {
  writeFileSync(
    stampFile,
    JSON.stringify(Object.fromEntries(wanted.map(({ file, stamp }) => [file, stamp]))),
  );
  console.log(`pictures: ${stale.length} drawn, ${left.length} removed, ${wanted.length} in all`);
}
