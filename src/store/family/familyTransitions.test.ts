import { afterEach, expect, it, vi } from 'vitest';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { AcceptedInviteOverview, ApiFailure } from '@/data/server/types';
import { encodePrivateVaultForWire, encodeSnapshotForWire } from '@/data/wire/snapshotWire';
import { aCourse, aMedicine, aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { createStoreContext } from '../storeContext';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';
import { createFamilyTransitions } from './familyTransitions';

afterEach(() => {
  vi.restoreAllMocks();
});

const ok = <Data>(data: Data) => ({ ok: true as const, status: 200, data });
const noNetwork: ApiFailure = { ok: false, kind: 'network', message: 'offline' };

const overview: AcceptedInviteOverview = {
  group: { id: 'g1', name: 'The Bergs', ownerUserId: 'user_ben' },
  members: [
    { userId: 'user_ben', email: 'ben@example.com', displayName: 'Ben', role: 'ORGANIZER' },
    { userId: 'user_anna', email: 'anna@example.com', displayName: 'Anna', role: 'HELPER' },
  ],
  acceptedInvite: { targetMemberId: 'member_aunt', role: 'HELPER' },
};

const bergs = aSnapshot({
  language: 'RU',
  spaceName: 'The Bergs',
  members: [
    aMember({ id: 'member_ben', name: 'Ben', accountUserId: 'user_ben', contact: 'ben@example.com' }),
    aMember({ id: 'member_aunt', name: 'Aunt Anna', role: 'MEMBER_WITH_DEVICE', isArchived: true }),
  ],
  cabinetMedicines: [aMedicine({ id: 'cab_bergs' })],
});
const pulled = {
  serverVersion: 12,
  privateServerVersion: 3,
  syncScopeId: 'group:g1:2',
  state: encodeSnapshotForWire(bergs),
  privateState: encodePrivateVaultForWire({
    ownerMemberId: 'member_anna',
    medications: [aCourse({ id: 'course_private', visibility: 'PRIVATE' })],
    intakeSlots: [],
    cabinetMedicines: [],
    updatedAtEpochMs: 1,
  }),
};

/** Anna's own family, with a change that the server has not seen. */
async function annaAlone(server: Partial<KalvioApiClient>) {
  const unlocks = { 'user_anna::cabinet_assembled': '2025-01-01T00:00:00.000Z' };
  const test = await createTestStore(aSnapshot({ achievementUnlocks: unlocks }), {
    state: {
      authMode: 'authenticated',
      session: aSession(),
      serverVersion: 5,
      pendingInviteToken: 'FAM-1',
    },
    server,
  });
  // The server is there, but takes nothing.
  test.store.setState({ syncNow: async () => test.store.setState({ syncStatus: 'synced' }) });
  await test.store.getState().setThemeMode('DARK');
  expect((await test.saved('user_anna')).outbox).toHaveLength(1);
  return test;
}

it('joins a family by a link, with nothing of the old one but what is private and achieved', async () => {
  const acceptFamilyInvite = vi.fn(async () => ok(overview));
  const pullSync = vi.fn(async () => ok(pulled));
  const { store, saved } = await annaAlone({ acceptFamilyInvite, pullSync });
  const syncNow = vi.spyOn(store.getState(), 'syncNow');

  const joined = await store.getState().acceptFamilyInvite('https://kalvio.example/join/fam-7?x=1');

  expect(joined).toMatchObject({ ok: true, groupName: 'The Bergs', member: { id: 'member_aunt' } });
  expect(acceptFamilyInvite).toHaveBeenCalledWith('access-1', 'FAM-7');
  expect(pullSync).toHaveBeenCalledWith('access-1', 0, 0);
  expect(syncNow).toHaveBeenCalled();
  const state = store.getState();
  expect(state).toMatchObject({
    pendingInviteToken: null,
    serverVersion: 12,
    privateServerVersion: 3,
    syncScopeId: 'group:g1:2',
    syncStatus: 'synced',
    recentUnlockedAchievement: 'family_access_configured',
    snapshot: {
      language: 'EN',
      spaceName: 'The Bergs',
      members: [
        { id: 'member_ben', isCurrentUser: false },
        {
          id: 'member_aunt',
          accountUserId: 'user_anna',
          role: 'HELPER',
          isArchived: false,
          isCurrentUser: true,
        },
      ],
      medications: [{ id: 'course_private', memberId: 'member_aunt' }],
      cabinetMedicines: [{ id: 'cab_bergs' }],
      achievementUnlocks: { 'user_anna::cabinet_assembled': '2025-01-01T00:00:00.000Z' },
    },
  });
  const { snapshot, outbox } = await saved('user_anna');
  expect(snapshot).toEqual(state.snapshot);
  expect(outbox.map(({ operation, payloadJson }) => [operation, payloadJson])).toEqual([
    ['UPSERT', '{"memberId":"member_aunt","joinedViaInvite":"FAM-7"}'],
    ['UNLOCK_ACHIEVEMENT', '{"userId":"user_anna","achievementId":"family_access_configured"}'],
  ]);
});

it("joins with the server's list alone when the family cannot be pulled", async () => {
  const { store } = await annaAlone({
    acceptFamilyInvite: async () => ok(overview),
    pullSync: async () => noNetwork,
  });
  await store.getState().acceptFamilyInvite('fam-7');
  expect(store.getState()).toMatchObject({
    syncScopeId: 'group:g1',
    serverVersion: 0,
    lastSyncedMs: null,
    snapshot: {
      spaceName: 'The Bergs',
      members: [
        { id: 'member_user_user_ben', role: 'ORGANIZER' },
        { id: 'member_user_user_anna', role: 'HELPER', isCurrentUser: true },
      ],
    },
  });
});

it.each<[string, ApiFailure, object]>([
  [
    'the server',
    { ok: false, kind: 'server', status: 410, code: 'INVITE_EXPIRED', message: 'Too late' },
    { ok: false, status: 410, code: 'INVITE_EXPIRED', message: 'Too late' },
  ],
  ['the network', noNetwork, { ok: false, message: 'offline' }],
])('keeps everything when %s says no', async (_, answer, result) => {
  const { store, saved } = await annaAlone({
    acceptFamilyInvite: async () => answer,
    leaveFamily: async () => answer,
  });
  const unsaved = store.getState().setThemeMode('LIGHT');
  const { snapshot, outbox, acceptFamilyInvite, leaveFamilyGroup } = store.getState();
  expect(await acceptFamilyInvite('fam-7')).toEqual(result);
  expect(await leaveFamilyGroup()).toEqual({ ok: false, error: answer.message });
  expect(store.getState()).toMatchObject({ snapshot, outbox, serverVersion: 5, pendingInviteToken: 'FAM-1' });
  expect((await saved('user_anna')).outbox).toHaveLength(2);
  await unsaved;
});

it('tells why nobody can join or leave without a code or an account', async () => {
  const { store } = await createTestStore(aSnapshot());
  const { acceptFamilyInvite, leaveFamilyGroup } = store.getState();
  expect(await acceptFamilyInvite(' ')).toMatchObject({
    ok: false,
    message: expect.stringMatching('invite code'),
  });
  expect(await acceptFamilyInvite('fam-7')).toMatchObject({ ok: false, status: 401 });
  expect(await leaveFamilyGroup()).toMatchObject({
    ok: false,
    error: expect.stringMatching('cloud account'),
  });
});

it('leaves a family for one of his own', async () => {
  const { store, saved } = await annaAlone({
    leaveFamily: async () => ok({}),
    pullSync: async () => ok({ serverVersion: 1 }),
  });
  expect(await store.getState().leaveFamilyGroup()).toEqual({ ok: true });
  expect(store.getState()).toMatchObject({
    syncScopeId: 'solo:user_anna',
    syncStatus: 'synced',
    serverVersion: 1,
    outbox: [],
    snapshot: {
      spaceName: 'My space',
      members: [{ name: 'Anna', role: 'ORGANIZER', accountUserId: 'user_anna', contact: 'anna@example.com' }],
    },
  });
  expect(await saved('user_anna')).toEqual({ snapshot: store.getState().snapshot, outbox: [] });
});

it.each(['acceptFamilyInvite', 'pullSync'] as const)(
  'writes nothing when the user signs out while %s is under way',
  async (operation) => {
    const server: Partial<KalvioApiClient> = {
      acceptFamilyInvite: async () => ok(overview),
      pullSync: async () => ok(pulled),
    };
    let answer = () => {};
    let ask = () => {};
    const asked = new Promise<void>((resolve) => {
      ask = resolve;
    });
    const reply = server[operation] as () => Promise<never>;
    const { store, saved } = await annaAlone({
      ...server,
      [operation]: () => {
        ask();
        return new Promise((resolve) => {
          answer = () => resolve(reply());
        });
      },
    });

    const joined = store.getState().acceptFamilyInvite('fam-7');
    await asked;
    await store.getState().logout();
    answer();

    expect(await joined).toMatchObject({ ok: false });
    expect(store.getState()).toMatchObject({
      authMode: 'unauthenticated',
      snapshot: { spaceName: 'My space' },
    });
    expect(await saved('user_anna')).toEqual({ snapshot: null, outbox: [] });
  },
);

it('holds synchronisation back for the transition of the present user alone', async () => {
  const answers: (() => void)[] = [];
  const { store, services } = await annaAlone({
    leaveFamily: () => new Promise((resolve) => answers.push(() => resolve(noNetwork))),
  });
  const context = createStoreContext(store.setState, store.getState, store.subscribe, services);
  const { leaveFamilyGroup } = createFamilyTransitions(context);
  const { memory } = context;

  const first = leaveFamilyGroup();
  await vi.waitFor(() => expect(answers).toHaveLength(1));
  expect(memory.isFamilyTransition).toBe(true);
  // She signs out and in again, and tries once more.
  context.bumpSyncSessionEpoch();
  expect(memory.isFamilyTransition).toBe(false);
  const second = leaveFamilyGroup();
  await vi.waitFor(() => expect(answers).toHaveLength(2));

  answers[0]();
  await first;
  expect(memory.isFamilyTransition).toBe(true);
  answers[1]();
  await second;
  expect(memory.isFamilyTransition).toBe(false);
});
