import { beforeAll, expect, test } from '@jest/globals';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { phone } from './device/phone';
import { drawnViews, pathname, takeComplaints } from './onScreen';
import { happen, openLink, openPhone, press, startAnotherActivity, store } from './openPhone';

const slot = aSlot();
const INTAKE_LINK = `kalvio://intake/${slot.id}`;

/** Nothing else on these screens has a spinner. */
const showsSplash = () => drawnViews().some(({ type }) => type === 'ActivityIndicator');

beforeAll(async () => {
  phone.startLink = INTAKE_LINK;
  const family = aSnapshot({ medications: [aCourse()], intakeSlots: [slot] });
  await openPhone({ family, at: '2025-03-03T07:00:00' });
});

test('a link starts the app on its screen', () => {
  expect(pathname()).toBe(`/intake/${slot.id}`);
  expect(showsSplash()).toBe(false);
});

test('it is not opened again when the app recovers from a crash', async () => {
  await press('Back');
  const { snapshot } = store();
  await happen(() => useKalvioStore.setState({ snapshot: undefined }));
  await happen(() => useKalvioStore.setState({ snapshot }));
  expect(takeComplaints()).not.toEqual([]);
  await press('Reload screen');
  expect(pathname()).toBe('/today');
});

test.each([
  [INTAKE_LINK, `/intake/${slot.id}`],
  [null, '/today'],
  ['kalvio://nowhere', '/today'],
  ['kalvio://intake/%E0%A4%A', expect.stringMatching(/^\/intake\//)],
  ['https://kalvio.example/app/nowhere', '/today'],
  ['https://kalvio.example/join/FAM-1', '/invite/FAM-1'],
  ['HTTPS://KALVIO.EXAMPLE/JOIN/FAM-2', '/invite/FAM-2'],
])('a new activity in the living process, started by %s, opens %s', async (link, path) => {
  await startAnotherActivity(link);
  expect(pathname()).toEqual(path);
  expect(showsSplash()).toBe(false);
});

test('an invitation in capitals opens in the running app', async () => {
  await openLink('KALVIO://FAMILY/JOIN?TOKEN=FAM-3');
  expect(pathname()).toBe('/invite/FAM-3');
  expect(store().pendingInviteToken).toBe('FAM-3');
  expect(takeComplaints()).toEqual([]);
});
