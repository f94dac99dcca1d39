import { afterEach, beforeAll, expect, test } from '@jest/globals';
import { createLargeFamily } from '../fixtures/largeFamily';
import { findBrowserOnly } from './browserOnly';
import { pathname, takeComplaints, texts } from './onScreen';
import { closeScreens, openPhone, routeFiles, visit } from './openPhone';

const family = createLargeFamily({ courses: 16, slots: 600, todayIso: '2025-03-03' });

/** What stands for the parameter of a route, by the folder that it lies in. */
const EXAMPLES: Readonly<Record<string, string | undefined>> = {
  cabinet: family.cabinetMedicines[0].id,
  'care-event': family.careEvents[0].id,
  course: family.medications[0].id,
  intake: family.intakeSlots.findLast(({ status }) => status === 'UPCOMING')?.id,
  invite: 'ABCD1234',
  member: family.members[1].id,
  pet: family.members.find(({ role }) => role.startsWith('PET'))?.id,
};

const routes = routeFiles
  .keys()
  // Layouts and the router's own files have no address.
  .filter((file) => !/\/(_layout|\+[^/]+)\.tsx?$/.test(file))
  .map((file) => file.replace(/^\.|\/\([^)]+\)|(\/index)?\.tsx$/g, ''))
  // The gate leads on at once.
  .filter(Boolean);

function addressOf(route: string): string {
  return route.replace(/([^/]+)\/\[\w+\]/g, (_, folder: string) => {
    if (!EXAMPLES[folder]) throw new Error(`${route} needs an example of its parameter`);
    return `${folder}/${EXAMPLES[folder]}`;
  });
}

beforeAll(() => openPhone({ family, at: '2025-03-03T12:00:00' }));
afterEach(closeScreens);

test.each([...routes, '/cabinet/new/edit'])('%s is drawn on a phone', async (route) => {
  const address = addressOf(route);
  await visit(address);
  expect([...takeComplaints(), ...findBrowserOnly()]).toEqual([]);
  expect(pathname()).toBe(address);
  expect(texts()).not.toEqual([]);
});

test.each(['/', '/nowhere'])('%s leads to Today', async (address) => {
  await visit(address);
  expect(takeComplaints()).toEqual([]);
  expect(pathname()).toBe('/today');
});
