// Metro cannot follow the package entry of the encrypted SQLite: the browser build is led to its files by hand.
const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');

const sqlite = path.join(__dirname, 'node_modules/@evolu/sqlite-wasm/sqlite-wasm/jswasm');
const replaced = {
  '@evolu/sqlite-wasm': path.join(sqlite, 'sqlite3.mjs'),
  '@evolu/sqlite-wasm/wasm': path.join(sqlite, 'sqlite3.wasm'),
};
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(context, replaced[name] ?? name, platform);

// Tests live beside the code, and routes are read by folder: no build may carry them.
config.resolver.blockList = [/\.test\.tsx?$/];

// The cache holds modules in which the environment's values already stand. Sharing it, the test build's hook would
// reach the app's own build.
config.cacheVersion = process.env.EXPO_PUBLIC_KALVIO_TEST_HOOK === '1' ? 'test build' : 'app';

module.exports = config;
