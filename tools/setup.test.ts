import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { expect, it } from 'vitest';

it('says in one line which Node is needed', () => {
  const old = spawnSync(process.execPath, ['--no-experimental-require-module', 'tools/setup.mjs'], {
    encoding: 'utf8',
  });
  expect([old.status, old.stderr]).toEqual([1, expect.stringMatching(/^Kalvio needs Node .*\n$/)]);
});

it('can be cloned on Windows, which takes some names for devices', () => {
  const folders = ['assets', 'docs', 'public', 'src', 'stand-ins', 'tests', 'tools'];
  const names = folders.flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }));
  const refused = /(^|[\\/])(con|prn|aux|nul|com\d|lpt\d)(\.|[\\/]|$)|[<>:"|?*]|[. ]([\\/]|$)/i;
  expect(names.filter((name) => refused.test(name))).toEqual([]);
});
