import { expect, it, vi } from 'vitest';
import { kalvioApi } from '@/data/server/kalvioApi';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { listCaregiverCandidates, toggleCaregiver } from './caregivers';
import { leaveFamily, removeMember } from './groupActions';

const anna = aMember();
const helper = aMember({ id: 'helper', name: 'Boris', role: 'HELPER', isCurrentUser: false });
const otherHelper = aMember({ ...helper, id: 'other' });
const adult = aMember({ id: 'adult', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
const child = aMember({ id: 'child', role: 'CHILD_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });

it.each([
  ['the first press keeps who cared by then', undefined, helper, ['member_anna', 'other']],
  ['and adds who did not', undefined, adult, ['member_anna', 'helper', 'other', 'adult']],
  ['a chosen list loses', ['helper', 'adult'], helper, ['adult']],
  ['and gains', ['helper'], adult, ['helper', 'adult']],
  ['until nobody is left on it', ['helper'], helper, []],
])('caregivers: %s', (_, caregiverMemberIds, pressed, expected) => {
  const candidates = listCaregiverCandidates([anna, child, helper, otherHelper, adult]);
  expect(toggleCaregiver({ ...child, caregiverMemberIds }, pressed, candidates)).toEqual(expected);
});

async function start(failure: string | null = null) {
  const { store } = await createTestStore(aSnapshot({ members: [anna, helper] }), {
    state: { authMode: 'authenticated', session: aSession() },
  });
  const reload = vi.fn(async () => {});
  const removeFamilyMember = vi.fn(async () =>
    failure === null
      ? { ok: true as const, status: 200, data: {} }
      : { ok: false as const, kind: 'network' as const, message: failure },
  );
  const services = { getState: store.getState, server: { ...kalvioApi, removeFamilyMember }, reload };
  const isArchived = () => store.getState().snapshot.members[1]?.isArchived;
  return { store, services, reload, removeFamilyMember, isArchived };
}

it('archives a member once the server has let him go', async () => {
  const { store, services, reload, removeFamilyMember, isArchived } = await start();
  expect(await removeMember({ member: helper, cloudUserId: 'user_boris' }, services)).toBeNull();
  expect(removeFamilyMember).toHaveBeenCalledWith('access-1', 'user_boris');
  expect(reload).toHaveBeenCalledTimes(1);
  expect(isArchived()).toBe(true);
  expect(store.getState().toastMessage).toBe('Boris removed from family');

  const tooLate = await start();
  tooLate.removeFamilyMember.mockImplementationOnce(async () => {
    tooLate.store.setState({ session: aSession({ userId: 'somebody_else' }) });
    return { ok: true, status: 200, data: {} };
  });
  expect(await removeMember({ member: helper, cloudUserId: 'user_boris' }, tooLate.services)).toBeNull();
  expect(tooLate.isArchived()).toBe(false);

  const refused = await start('Not now');
  expect(await removeMember({ member: helper, cloudUserId: 'user_boris' }, refused.services)).toBe('Not now');
  expect(refused.isArchived()).toBe(false);
});

it('sends what is unsent before the family is left', async () => {
  const { store, services } = await start();
  const steps: string[] = [];
  const leaveFamilyGroup = async () => {
    steps.push('leave');
    return { ok: false };
  };
  const syncNow = async () => void steps.push('sync');
  store.setState({ syncNow, leaveFamilyGroup });
  await leaveFamily(services);
  expect(steps).toEqual(['leave']);

  await store.getState().restoreMember('helper');
  steps.length = 0;
  // It would be lost.
  expect(await leaveFamily(services)).toMatch(/^Pending sync: \d/);
  expect(steps).toEqual(['sync']);

  store.setState({ syncNow: async () => store.setState({ outbox: [] }) });
  expect(await leaveFamily(services)).toBe('Transfer organizer role to another member before leaving');
  expect(steps).toEqual(['sync', 'leave']);
});
