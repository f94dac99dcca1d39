import { type BrowserContext, test as base, expect } from '@playwright/test';

/** Playwright's `test`, which also fails when any of its pages throws an error that nothing catches. */
export const test = base.extend<{ uncaughtErrors: string[] }>({
  uncaughtErrors: [
    async ({ browser, context }, use) => {
      const errors: string[] = [];
      const watch = (watched: BrowserContext) =>
        watched.on('weberror', (event) => errors.push(event.error().stack || event.error().message));
      watch(context);
      // Those of further devices.
      browser.on('context', watch);
      await use(errors);
      browser.off('context', watch);
      expect(errors, 'uncaught errors of the page').toEqual([]);
    },
    { auto: true },
  ],
});
