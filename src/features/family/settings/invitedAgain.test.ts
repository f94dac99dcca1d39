import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { resolveStoreViewer } from '@/store/storeHelpers';
import { createTestDevices } from '@/store/testing/createTestDevices';
import { addStockedCourse, courseOn, settle } from '@/store/testing/createTestFamily';
import { aMember, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { removeMember } from './groupActions';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

it('who is removed and invited again as another member, before his phone hears of it, keeps his private course', async () => {
  const { server, startDevice, inviteFrom } = await createTestDevices();
  const api = new KalvioApiClient('http://server.test', (url, init) => server.handle(new Request(url, init)));
  const anna = await startDevice('anna@example.org');
  const phone = await startDevice('ben@example.org');
  const tablet = await startDevice('ben@example.org');
  const selfId = () => resolveStoreViewer(phone.state())?.id ?? '';
  const courseId = await addStockedCourse(phone, { memberId: selfId(), visibility: 'PRIVATE' });
  await settle(anna, phone, tablet);
  const joinAsNewMember = async () => {
    const { id: _, ...member } = aMember({ name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
    const memberId = await anna.state().addMember(member);
    await anna.synchronise();
    await phone.state().acceptFamilyInvite(await inviteFrom(anna, 'MEMBER', memberId));
  };
  await joinAsNewMember();
  await anna.synchronise();
  const member = anna.state().snapshot.members.find(({ id }) => id === selfId());
  if (!member?.accountUserId) throw new Error('He has not joined');
  const group = { getState: anna.state, server: api, shareText: async () => {}, reload: async () => {} };
  await removeMember({ member, cloudUserId: member.accountUserId }, group);
  await joinAsNewMember();

  await settle(anna, phone, tablet);
  for (const device of [phone, tablet]) expect(courseOn(device, courseId)?.memberId).toBe(selfId());
});

it('what was his own alone stays unseen where he accepts on both devices at once', async () => {
  const { startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const devices = [await startDevice('ben@example.org'), await startDevice('ben@example.org')];
  const memberId = resolveStoreViewer(devices[0].state())?.id ?? '';
  const courseId = await addStockedCourse(devices[0], { memberId, visibility: 'SHARED' });
  await settle(anna, ...devices);
  const token = await inviteFrom(anna);
  await Promise.all(devices.map((device) => device.state().acceptFamilyInvite(token)));
  await settle(anna, ...devices);
  expect([anna, ...devices].map((device) => courseOn(device, courseId) !== undefined)).toEqual([
    false,
    true,
    true,
  ]);
});
