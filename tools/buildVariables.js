const { readFileSync } = require('node:fs');
const path = require('node:path');

const settings = readFileSync(path.join(__dirname, '..', 'settings.ts'), 'utf8');

/** The variables that override a build's settings, as "NAME=value". */
exports.buildVariables = () =>
  Object.keys(process.env)
    .filter((name) => name.startsWith('KALVIO_') && settings.includes(name))
    .sort()
    .map((name) => `${name}=${process.env[name]}`);
