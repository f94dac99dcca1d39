// Writes the reminder melodies into assets/sounds. They are computed again only when these tools have changed.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { melodies } from './melodies.mjs';

const here = dirname(fileURLToPath(import.meta.url));
const output = join(here, '../../assets/sounds');
const stampFile = join(output, 'stamp.txt');

const hash = createHash('md5');
const sources = readdirSync(here).filter((name) => name.endsWith('.mjs'));
for (const source of sources.sort()) hash.update(readFileSync(join(here, source)));
const stamp = hash.digest('hex');

const files = Object.keys(melodies).map((name) => `${name}.wav`);
const isCurrent =
  existsSync(stampFile) &&
  readFileSync(stampFile, 'utf8') === stamp &&
  files.every((file) => existsSync(join(output, file)));

if (!isCurrent) {
  const { SAMPLE_RATE } = await import('./instruments.mjs');
  const { master, wavFile } = await import('./mixing.mjs');
  rmSync(output, { recursive: true, force: true });
  mkdirSync(output, { recursive: true });
  for (const [name, [milliseconds, compose]] of Object.entries(melodies)) {
    const track = new Float32Array(Math.round((milliseconds / 1000) * SAMPLE_RATE));
    compose(track);
    writeFileSync(join(output, `${name}.wav`), wavFile(master(track)));
  }
  writeFileSync(stampFile, stamp);
  console.log(`sounds: ${files.length} melodies written`);
}
