// The phone's code (src/platform/*/index.ts, React Native for Android), with the native modules played by `device/`.
const path = require('node:path');
const { watchPlugins, ...android } = require('jest-expo/android/jest-preset');

const here = (file) => path.join(__dirname, file);

// Before the workers start: they keep the zone that they find.
process.env.TZ = 'Europe/Minsk';

module.exports = {
  ...android,
  rootDir: here('../..'),
  roots: ['<rootDir>/tests/phone'],
  testMatch: ['**/*.phone.ts'],
  // The first test of a file waits until the app is translated, which takes minutes without a cache.
  testTimeout: 600_000,
  maxWorkers: 2,
  cacheDirectory: '<rootDir>/node_modules/.cache/phone-tests',
  testEnvironment: here('jest/environment.js'),
  resolver: here('jest/resolver.js'),
  setupFiles: [...android.setupFiles, here('device/setUp.ts')],
  transform: { ...android.transform, '\\.[jt]sx?$': here('jest/transform.js') },
};
