// Metro cannot follow the package entry of the encrypted SQLite: the browser build is led to its files by hand.
const { createHash } = require('node:crypto');
const { readFileSync } = require('node:fs');
const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { buildVariables } = require('./tools/buildVariables');
const { withNotices } = require('./tools/notices');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');

const sqlite = path.join(__dirname, 'node_modules/@evolu/sqlite-wasm/sqlite-wasm/jswasm');
const replaced = {
  '@evolu/sqlite-wasm': path.join(sqlite, 'sqlite3.mjs'),
  '@evolu/sqlite-wasm/wasm': path.join(sqlite, 'sqlite3.wasm'),
};
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(context, replaced[name] ?? name, platform);

// A module is evaluated when it is first used: most of them are not needed for the first screen.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

config.serializer.customSerializer = withNotices(config.serializer.customSerializer);

// Tests live beside the code, and routes are read by folder: no build may carry them.
config.resolver.blockList = [/\.test\.tsx?$/];

// The cache holds modules in which the environment's values and the app's settings already stand. Shared between two
// kinds of build, it would bring the one's server, or the test build's hook, into the other.
const configuration = ['settings.ts', 'app.config.ts', 'src/core/embeddedReleaseManifest.ts'].map((file) =>
  readFileSync(path.join(__dirname, file), 'utf8'),
);
config.cacheVersion = createHash('sha256')
  .update(JSON.stringify([process.env.EXPO_PUBLIC_KALVIO_TEST_HOOK, buildVariables(), configuration]))
  .digest('hex');

module.exports = config;
