import { spawnSync } from 'node:child_process';
import { expect, it } from 'vitest';

it('says in one line which Node is needed', () => {
  const old = spawnSync(process.execPath, ['--no-experimental-require-module', 'tools/setup.mjs'], {
    encoding: 'utf8',
  });
  expect([old.status, old.stderr]).toEqual([1, expect.stringMatching(/^Kalvio needs Node .*\n$/)]);
});
