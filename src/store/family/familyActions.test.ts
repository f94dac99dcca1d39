import { afterEach, expect, it, vi } from 'vitest';
import type { ApiFailure, FamilyOverview } from '@/data/server/types';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

afterEach(() => {
  vi.restoreAllMocks();
});

const signedIn = () => ({ authMode: 'authenticated' as const, session: aSession() });
const refusal = (status: number, message: string): ApiFailure => ({
  ok: false,
  kind: 'server',
  status,
  code: 'NO',
  message,
});
const noNetwork: ApiFailure = { ok: false, kind: 'network', message: 'offline' };

it.each([
  ['forbids it', refusal(403, 'Not yours'), { ok: false, error: 'Not yours' }, 'Home'],
  [
    'forbids it without a word',
    refusal(403, ''),
    { ok: false, error: expect.stringMatching('organizer') },
    'Home',
  ],
  ['fails', refusal(500, 'broken'), { ok: true }, 'Ours'],
  ['cannot be reached', noNetwork, { ok: true }, 'Ours'],
])('renames the space unless the server %s', async (_, answer, result, spaceName) => {
  const renameFamily = vi.fn(async () => answer);
  const { store } = await createTestStore(aSnapshot(), { state: signedIn(), server: { renameFamily } });
  expect(await store.getState().renameSpace(' Ours ')).toEqual(result);
  expect(renameFamily).toHaveBeenCalledWith('access-1', 'Ours');
  expect(store.getState().snapshot.spaceName).toBe(spaceName);
});

it('cuts a long name, and wants one', async () => {
  const { store, saved } = await createTestStore(aSnapshot());
  const { renameSpace } = store.getState();
  expect(await renameSpace('   ')).toEqual({ ok: false, error: 'Enter a name for your family space' });
  expect(await renameSpace('x'.repeat(100))).toEqual({ ok: true });
  const spaceName = 'x'.repeat(80);
  const { snapshot, outbox } = await saved();
  expect(snapshot?.spaceName).toBe(spaceName);
  expect(outbox).toMatchObject([{ entityId: 'space_name', payloadJson: JSON.stringify({ spaceName }) }]);
});

it('names nothing for a user who has signed out meanwhile', async () => {
  let answer = () => {};
  const { store, saved } = await createTestStore(aSnapshot(), {
    state: signedIn(),
    server: {
      renameFamily: () =>
        new Promise((resolve) => {
          answer = () => resolve({ ok: true, status: 200, data: {} });
        }),
    },
  });
  const renamed = store.getState().renameSpace('Ours');
  await store.getState().logout();
  answer();
  expect(await renamed).toEqual({ ok: false });
  expect(store.getState()).toMatchObject({ snapshot: { spaceName: 'My space' }, outbox: [] });
  expect((await saved()).snapshot).toBeNull();
});

it('changes family settings, and tells the others only what changed', async () => {
  const { store, saved } = await createTestStore(aSnapshot({ familySettings: { lowStockDaysThreshold: 9 } }));
  expect(await store.getState().updateFamilySettings({ allowFamilyNudges: false })).toBe(true);
  const { snapshot, outbox } = await saved();
  expect(snapshot?.familySettings).toMatchObject({
    allowFamilyNudges: false,
    lowStockDaysThreshold: 9,
    nudgeCooldownMinutes: 30,
    updatedAtEpochMs: expect.any(Number),
  });
  expect(outbox).toMatchObject([
    { entityId: 'family_settings', operation: 'UPDATE', payloadJson: '{"allowFamilyNudges":false}' },
  ]);
});

const overviewOf = (...members: FamilyOverview['members']): FamilyOverview => ({
  group: { id: 'g1', name: 'Home', ownerUserId: 'user_anna' },
  members,
});
const annaOnServer = {
  userId: 'user_anna',
  email: 'anna@example.com',
  displayName: 'Anna',
  role: 'ORGANIZER',
};
const benOnServer = { userId: 'user_ben', email: 'ben@example.com', displayName: 'Ben', role: 'MEMBER' };

it("takes over the server's list of people, and tells it who they are here", async () => {
  const { store, saved } = await createTestStore(aSnapshot(), { state: signedIn() });
  const syncNow = vi.fn(async () => {});
  store.setState({ syncNow });
  const { reconcileCloudFamilyMembers } = store.getState();
  const overview = overviewOf(annaOnServer, benOnServer);

  expect(await reconcileCloudFamilyMembers(overview)).toBe(true);

  expect(syncNow).toHaveBeenCalledOnce();
  const { snapshot, outbox } = await saved('user_anna');
  expect(snapshot?.members).toMatchObject([
    { id: 'member_anna', accountUserId: 'user_anna', isCurrentUser: true },
    { id: 'member_user_user_ben', name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false },
  ]);
  expect(outbox.map(({ operation, payloadJson }) => [operation, payloadJson])).toEqual([
    ['UPSERT', '{"memberId":"member_anna"}'],
    ['UPSERT', '{"memberId":"member_user_user_ben"}'],
  ]);

  const nudge = {
    id: 'n1',
    fromDisplayName: 'Ben',
    targetMemberName: 'Anna',
    medicationName: 'Zinc',
    createdAtEpochMs: 1,
  };
  const before = store.getState().snapshot;
  expect(
    await reconcileCloudFamilyMembers({ ...overview, recentReminders: [], unreadReminders: [nudge] }),
  ).toBe(false);
  expect(store.getState()).toMatchObject({ snapshot: before, familyReminders: [nudge] });
});

it("shows Today anew when the family's only organizer turns out to be somebody else", async () => {
  const organizer = aMember({ id: 'member_ben', name: 'Organizer' });
  const { store, services } = await createTestStore(aSnapshot({ members: [organizer] }), {
    state: {
      ...signedIn(),
      todayFocus: { preset: 'CUSTOM', customMemberIds: ['member_ben'] },
      selectedMemberFilterId: 'member_ben',
    },
  });
  const overview = overviewOf(benOnServer, { ...annaOnServer, role: 'MEMBER' });
  overview.group.ownerUserId = 'user_ben';

  expect(await store.getState().reconcileCloudFamilyMembers(overview)).toBe(true);

  const todayFocus = { preset: 'MY_CARE', customMemberIds: [] };
  expect(store.getState()).toMatchObject({
    todayFocus,
    selectedMemberFilterId: null,
    snapshot: {
      members: [
        { id: 'member_ben', accountUserId: 'user_ben', isCurrentUser: false },
        { id: 'member_user_user_anna', name: 'Anna', isCurrentUser: true },
      ],
    },
  });
  const remembered = await services.secureStorage.readPreference('today_focus_user_anna');
  expect(JSON.parse(remembered ?? '')).toEqual(todayFocus);
});
