// Copy to src/store/family/ and run: npx vitest run deletedCourseReturns
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { accessTokenOf, resolveStoreViewer } from '../storeHelpers';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, settle } from '../testing/createTestFamily';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it('what he deletes after leaving a family stays deleted when his tablet is opened', async () => {
  const { server, startDevice } = await createTestDevices();
  const api = new KalvioApiClient('http://server.test', (url, init) => server.handle(new Request(url, init)));
  const anna = await startDevice('anna@example.org');
  await anna.synchronise();
  const phone = await startDevice('ben@example.org');
  const invite = await api.createFamilyInvite(accessTokenOf(anna.state()) ?? '', 'MEMBER');
  await phone.state().acceptFamilyInvite(invite.ok ? invite.data.token : '');
  const memberId = resolveStoreViewer(phone.state())?.id ?? '';
  const id = await addStockedCourse(phone, { name: 'Warfarin', memberId, visibility: 'PRIVATE' });
  await addStockedCourse(phone, { name: 'Iron', memberId, visibility: 'PRIVATE' });
  const tablet = await startDevice('ben@example.org');
  await settle(phone, anna, tablet);
  expect(courseOn(tablet, id)?.name).toBe('Warfarin');

  await phone.state().leaveFamilyGroup();
  await phone.synchronise();
  await phone.state().deleteCourse(id);
  await phone.synchronise();
  await settle(tablet, phone);
  expect([phone, tablet].map((device) => courseOn(device, id)?.name)).toEqual([undefined, undefined]);
});
