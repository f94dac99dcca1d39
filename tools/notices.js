// Each build carries the licences of what it bundles, after those that stand in `public/NOTICES.txt`.
const { mkdirSync, readFileSync } = require('node:fs');
const path = require('node:path');
const { parseArgs } = require('node:util');
const { ThirdPartyNotices } = require('@rnx-kit/third-party-notices');

const root = path.join(__dirname, '..');

/** Makes the bundler write them beside what it builds: the phone's bundle lies among the assets of its package. */
exports.withNotices = (serialize) => (entryPoint, preModules, graph, options) => {
  const folder = outputFolder();
  if (folder && !options.dev) {
    mkdirSync(folder, { recursive: true });
    const writeNotices = ThirdPartyNotices({
      outputFile: path.join(folder, 'NOTICES.txt'),
      preambleText: [readFileSync(path.join(root, 'public/NOTICES.txt'), 'utf8').trim()],
    });
    const modules = [...preModules.map((module) => [module.path, module]), ...graph.dependencies];
    writeNotices(entryPoint, preModules, { ...graph, dependencies: new Map(modules) }, options);
  }
  return serialize(entryPoint, preModules, graph, options);
};

/** `expo export` names a folder, and `expo export:embed`, which Gradle runs, a file. */
function outputFolder() {
  const { values } = parseArgs({
    strict: false,
    options: { 'output-dir': { type: 'string' }, 'bundle-output': { type: 'string' } },
  });
  const folder = values['output-dir'] ?? (values['bundle-output'] && path.dirname(values['bundle-output']));
  return folder && path.resolve(root, folder);
}
