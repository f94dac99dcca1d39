// Type check, lint, unit, component, phone and browser tests. The last line counts them all.
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root, setUp } from './setup.mjs';

setUp();
const { findBrowser } = await import('./browser.mjs');
const { buildWeb } = await import('./buildWeb.mjs');

const results = path.join(root, 'test-results');
rmSync(results, { recursive: true, force: true });

const total = { passed: 0, failed: 0 };

/** Runs one tool, shows its output once it ended, and answers whether it succeeded. */
function check(title, args, env = {}) {
  return new Promise((resolve) => {
    const started = Date.now();
    // A test in an endless loop cannot end itself.
    const limits = { timeout: 15 * 60_000, killSignal: 'SIGKILL' };
    const child = spawn(process.execPath, args, { cwd: root, env: { ...process.env, ...env }, ...limits });
    let output = '';
    child.stdout.on('data', (chunk) => (output += chunk));
    child.stderr.on('data', (chunk) => (output += chunk));
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(1);
      console.log(`\n── ${title}: ${code === 0 ? 'ok' : 'FAILED'} (${seconds} s)`);
      if (code !== 0) console.log(output.slice(-20_000));
      resolve(code === 0);
    });
  });
}

const count = (ok) => {
  total[ok ? 'passed' : 'failed'] += 1;
  return ok;
};

function readReport(name) {
  try {
    return JSON.parse(readFileSync(path.join(results, name), 'utf8'));
  } catch {
    return null;
  }
}

async function unitTests() {
  const ok = await check('Unit and component tests', [
    'node_modules/vitest/vitest.mjs',
    'run',
    '--reporter=default',
    '--reporter=json',
    '--outputFile.json=test-results/unit.json',
  ]);
  countReport(ok, 'unit.json');
}

/** Vitest and Jest write the same form. */
function countReport(ok, name) {
  const report = readReport(name);
  total.passed += report?.numPassedTests ?? 0;
  total.failed += report?.numFailedTests ?? 0;
  // A file that does not even load has no failed test of its own.
  if (!ok && !report?.numFailedTests) count(false);
}

async function phoneTests() {
  // Jest does not make the folder of its report.
  mkdirSync(results, { recursive: true });
  const ok = await check('Phone tests', [
    'node_modules/jest/bin/jest.js',
    '--config=tests/phone/jest.config.js',
    '--json',
    '--outputFile=test-results/phone.json',
  ]);
  countReport(ok, 'phone.json');
}

/** Such a test counts as passed, but may show a fault that comes only now and then. */
function passedAtRetry(suites) {
  return suites.flatMap(({ specs = [], suites: inner = [] }) => [
    ...specs
      .filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
      .map(({ file, line, title }) => `${file}:${line} ${title}`),
    ...passedAtRetry(inner),
  ]);
}

async function browserTests(browser, build) {
  try {
    await build;
  } catch (error) {
    console.log(`\n── Browser build: FAILED\n${error.message}`);
    count(false);
    return;
  }
  const ok = await check('Browser tests', ['node_modules/@playwright/test/cli.js', 'test'], {
    KALVIO_CHROMIUM: browser,
    PLAYWRIGHT_JSON_OUTPUT_NAME: 'test-results/browser.json',
  });
  const { stats, suites = [] } = readReport('browser.json') ?? {};
  for (const title of passedAtRetry(suites)) console.log(`Passed only at its retry: ${title}`);
  total.passed += (stats?.expected ?? 0) + (stats?.flaky ?? 0);
  total.failed += stats?.unexpected ?? 0;
  if (!ok && !stats?.unexpected) count(false);
}

const browser = await findBrowser();
const build = buildWeb('web-test');
// The browser tests need the cores for themselves: they measure how the app feels.
build.catch(() => {});
await Promise.all([
  check('Type check', ['node_modules/typescript/bin/tsc', '--noEmit', '-p', '.']).then(count),
  check('Lint', ['node_modules/@biomejs/biome/bin/biome', 'ci', '--error-on-warnings', '.']).then(count),
  check('React Compiler', ['tools/checkCompiler.mjs']).then(count),
  unitTests(),
  phoneTests(),
]);
await browserTests(browser, build);

console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed === 0 ? 0 : 1;
