import { expect, type Page } from '@playwright/test';
import type { AppSnapshot } from '../../src/domain/records/snapshot';

interface OpenOptions {
  /** The date and time in the zone of the tests' browser, from which the device's clock goes on. */
  at?: string;
  path?: string;
}

/** Opens the app on a device that has kept this family. */
export async function openFamily(page: Page, family: AppSnapshot, { at, path = '/' }: OpenOptions = {}) {
  if (at) await page.clock.install({ time: new Date(`${at}+03:00`) });
  await page.goto('/');
  await page.waitForFunction(() => window.kalvioTest?.store.getState().initialized);
  await page.evaluate((snapshot) => window.kalvioTest?.saveFamily(snapshot), family);
  await page.goto(path);
}

export const shownAlarms = (page: Page) => page.evaluate(() => window.kalvioTest?.shownAlarms());

/** Waits until the page has its alarms. A clock that leaps ahead before has nothing to ring. */
export const hasAlarms = (page: Page) =>
  expect.poll(() => page.evaluate(() => window.kalvioTest?.hasAlarms())).toBe(true);
