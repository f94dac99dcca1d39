// As Metro builds for the phone: the React Compiler for the project's own files, and modules run when first used.
const path = require('node:path');
const { createTransformer } = require('babel-jest');

const caller = { name: 'metro', bundler: 'jest', platform: 'android', engine: 'hermes' };
// The testing library registers hooks, which Jest does not allow once a test runs.
const lazyImports = (name) => !name.startsWith('@testing-library/');

const packages = createTransformer({ caller: { ...caller, isNodeModule: true } });
const project = createTransformer({
  caller: { ...caller, supportsReactCompiler: true },
  babelrc: false,
  configFile: false,
  presets: [['babel-preset-expo', { lazyImports }]],
  plugins: ['@babel/plugin-transform-dynamic-import'],
});
const pick = (file) => (file.split(path.sep).includes('node_modules') ? packages : project);

module.exports = {
  getCacheKey: (text, file, options) => pick(file).getCacheKey(text, file, options),
  process: (text, file, options) => pick(file).process(text, file, options),
};
