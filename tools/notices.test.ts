import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { withNotices } from './notices';

const { argv } = process;
let folder = '';
beforeEach(() => {
  folder = mkdtempSync(path.join(tmpdir(), 'notices-'));
});
afterEach(() => {
  process.argv = argv;
  rmSync(folder, { recursive: true });
});

it.each([
  ['the browser', () => ['export', '--output-dir', folder]],
  ['the phone', () => ['export:embed', '--bundle-output', path.join(folder, 'index.android.bundle')]],
])('the build for %s names the pictures and what it bundles', async (_target, argumentsOfBuild) => {
  process.argv = ['node', 'expo', ...argumentsOfBuild()];
  const graph = { dependencies: new Map([[path.resolve('node_modules/zustand/esm/index.mjs'), {}]]) };
  const react = { path: path.resolve('node_modules/react/index.js') };
  const serialize = withNotices(() => 'the bundle');
  expect(serialize('src/main.ts', [react], graph, { dev: false, projectRoot: '.' })).toBe('the bundle');
  const notices = await vi.waitFor(() => readFileSync(path.join(folder, 'NOTICES.txt'), 'utf8'));
  expect(notices).toMatch(/Fluent Emoji.*^react 19.*Meta Platforms.*^zustand 5/ms);
});
