// Bundles the app for Android and generates its Android project, as the phone's build would.
import { spawnSync } from 'node:child_process';
import { existsSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root, setUp } from './setup.mjs';

setUp();
const { exportApp } = await import('./buildWeb.mjs');

console.log('Bundling for Android…');
await exportApp(['-p', 'android', '--output-dir', 'dist/android']);

console.log('Generating the Android project…');
rmSync(path.join(root, 'android'), { recursive: true, force: true });
const prebuild = spawnSync(
  process.execPath,
  ['node_modules/expo/bin/cli', 'prebuild', '-p', 'android', '--no-install'],
  {
    cwd: root,
    env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
    encoding: 'utf8',
  },
);
if (prebuild.status !== 0 || !existsSync(path.join(root, 'android', 'app', 'build.gradle'))) {
  console.error(prebuild.stdout, prebuild.stderr);
  throw new Error('expo prebuild failed');
}
