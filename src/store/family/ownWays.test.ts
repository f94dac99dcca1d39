import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { aMember, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';
import { addStockedCourse, dailyAt, settle } from '../testing/createTestFamily';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T12:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

it('a phone rings as its user wants, and knows his allergies, whatever family he is in', async () => {
  const { startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const ben = await startDevice('ben@example.org');
  const idOn = (device: TestDevice) => resolveStoreViewer(device.state())?.id ?? '';
  await addStockedCourse(anna, { memberId: idOn(anna), name: 'Iron' });
  await anna.synchronise();
  await ben.state().acceptFamilyInvite(await inviteFrom(anna));
  await addStockedCourse(ben, { memberId: idOn(ben), name: 'Night pill', schedule: dailyAt('22:30') });
  await ben.state().updateReminderSettings({ quietHoursEnabled: false });
  await ben.state().setMemberIntakeVisibility(idOn(ben), 'PRIVATE');
  await settle(ben, anna);
  const member = anna.state().snapshot.members.find(({ id }) => id === idOn(ben));
  if (member) await anna.state().updateMember({ ...member, allergies: ['Penicillin'] });

  const moves = [
    () => ben.state().leaveFamilyGroup(),
    async () => ben.state().acceptFamilyInvite(await inviteFrom(anna)),
    () => anna.state().archiveMember(idOn(ben)),
  ];
  await settle(anna, ben);
  for (const move of moves) {
    await move();
    await settle(anna, ben);
    expect(resolveStoreViewer(ben.state())).toMatchObject({
      allergies: ['Penicillin'],
      intakeVisibility: 'PRIVATE',
    });
    expect(ben.alarms().map(({ isSilent }) => isSilent)).toContain(false);
    expect(ben.alarms().map(({ isSilent }) => isSilent)).not.toContain(true);
  }
});

it('his allergies and his privacy also come along when the family does not arrive at first', async () => {
  const { startDevice, inviteFrom } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const ben = await startDevice('ben@example.org');
  const self = () => resolveStoreViewer(ben.state());
  const benId = await anna.state().addMember(aMember({ name: 'Ben', role: 'HELPER', isCurrentUser: false }));
  await settle(anna, ben);
  const own = self();
  if (own) await ben.state().updateMember({ ...own, allergies: ['Penicillin'] });
  await ben.state().setMemberIntakeVisibility(own?.id ?? '', 'PRIVATE');
  await ben.synchronise();

  const token = await inviteFrom(anna, 'MEMBER', benId);
  const { push } = ben.network.requests;
  ben.network.requests.push = (request) => {
    if (request.endsWith('/v1/sync/pull')) ben.network.lostOnce = '/v1/sync/pull';
    return push.call(ben.network.requests, request);
  };
  await ben.state().acceptFamilyInvite(token);
  await settle(ben, anna);
  expect(self()).toMatchObject({ id: benId, allergies: ['Penicillin'], intakeVisibility: 'PRIVATE' });
  expect(anna.state().snapshot.members.find(({ id }) => id === benId)).toMatchObject({
    allergies: ['Penicillin'],
    intakeVisibility: 'PRIVATE',
  });
});

it('a phone rings as before though another device of his is set otherwise, also with an older server', async () => {
  const { startDevice } = await createTestDevices({ hasDeltaSync: false });
  const phone = await startDevice('ben@example.org');
  await phone.synchronise();
  await phone.state().updateReminderSettings({ quietHoursEnabled: false, sound: 'BELL' });
  await phone.synchronise();
  const tablet = await startDevice('ben@example.org');
  await tablet.synchronise();
  expect(tablet.state().snapshot.reminderSettings.sound).toBe('BELL');
  await tablet.state().updateReminderSettings({ quietHoursEnabled: true });
  const memberId = resolveStoreViewer(tablet.state())?.id ?? '';
  await addStockedCourse(tablet, { memberId, name: 'Night pill', schedule: dailyAt('22:30') });
  await settle(tablet, phone);
  expect(phone.alarms().map(({ isSilent }) => isSilent)).toContain(false);
  expect(phone.alarms().map(({ isSilent }) => isSilent)).not.toContain(true);
});
