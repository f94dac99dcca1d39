// Bundles the app for Android and generates its Android project, as the phone's build would, and checks its settings.
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root, setUp } from './setup.mjs';

setUp();
const { exportApp } = await import('./buildWeb.mjs');

console.log('Bundling for Android…');
await exportApp(['-p', 'android', '--output-dir', 'dist/android']);
assert.match(readFileSync(path.join(root, 'dist/android/NOTICES.txt'), 'utf8'), /^react-native \d/m);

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

/** What the manifest must say of a permission beside its name. */
const PERMISSIONS = {
  USE_EXACT_ALARM: {},
  SCHEDULE_EXACT_ALARM: { 'android:maxSdkVersion': '32' },
  SYSTEM_ALERT_WINDOW: { 'tools:node': 'remove' },
};

const { AndroidConfig } = (await import('expo/config-plugins.js')).default;
const { manifest } = await AndroidConfig.Manifest.readAndroidManifestAsync(
  path.join(root, 'android/app/src/main/AndroidManifest.xml'),
);
for (const [permission, attributes] of Object.entries(PERMISSIONS)) {
  const name = `android.permission.${permission}`;
  const declared = manifest['uses-permission'].map(({ $ }) => ({ ...$ }));
  assert.deepEqual(
    declared.filter((entry) => entry['android:name'] === name),
    [{ 'android:name': name, ...attributes }],
  );
}

// Or links that reach the app while it starts are lost.
const gradleProperties = readFileSync(path.join(root, 'android/gradle.properties'), 'utf8');
assert.match(gradleProperties, /^EX_UPDATES_ANDROID_DELAY_LOAD_APP=false$/m);
