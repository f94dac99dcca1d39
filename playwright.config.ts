import { defineConfig } from '@playwright/test';

const port = Number(process.env.KALVIO_TEST_PORT) || 8190;

/** The app as a person uses it: the test build in a real browser, phone-sized unless a test says otherwise. */
export default defineConfig({
  testDir: 'tests/browser',
  // A new machine, or a busy one, needs many seconds for the first start alone.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  fullyParallel: true,
  workers: process.env.CI ? 4 : 3,
  // A machine that stalls for seconds fails a test without a fault; a second failure is one.
  retries: 1,
  // `npm test` counts from the JSON report, whose place it names in the environment.
  reporter: process.env.PLAYWRIGHT_JSON_OUTPUT_NAME ? [['list'], ['json']] : 'list',
  outputDir: 'test-results/browser',
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 412, height: 915 },
    locale: 'en-US',
    timezoneId: 'Europe/Minsk',
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: process.env.KALVIO_CHROMIUM || undefined },
  },
  webServer: {
    command: `node tools/serveTestBuild.mjs ${port}`,
    url: `http://localhost:${port}`,
    reuseExistingServer: false,
    // The first build takes minutes on a busy machine.
    timeout: 300_000,
  },
});
