import { expect, it, vi } from 'vitest';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { ApiResult, FamilyOverview } from '@/data/server/types';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { findCloudMember } from './cloudMember';
import { inviteToFamily } from './familyInvite';
import { fetchFamilyOverview, isSameFamily } from './familyOverview';

const overview: FamilyOverview = {
  group: { id: 'g', name: 'Home', ownerUserId: 'user_anna' },
  members: [
    { userId: 'user_anna', email: 'anna@example.com', displayName: 'Anna', role: 'MEMBER' },
    { userId: 'user_boris', email: 'Boris@example.com ', displayName: 'Boris', role: 'HELPER' },
  ],
};
const answer = { ok: true as const, status: 200, data: overview };
const signedIn = {
  authMode: 'authenticated' as const,
  session: aSession(),
  syncScopeId: 'group:g',
  serverVersion: 3,
};

it('lets the members follow the server, unless the family has changed before it answered', async () => {
  const { store } = await createTestStore(aSnapshot(), { state: signedIn });
  const reconcileCloudFamilyMembers = vi.fn(async () => true);
  store.setState({ reconcileCloudFamilyMembers });
  let reply = (_: ApiResult<FamilyOverview>) => {};
  const server = {
    ...kalvioApi,
    getFamilyOverview: () =>
      new Promise<ApiResult<FamilyOverview>>((resolve) => {
        reply = resolve;
      }),
  };
  const ask = () => fetchFamilyOverview({ getState: store.getState, server });

  const inTime = ask();
  reply(answer);
  expect(await inTime).toBe(overview);
  expect(reconcileCloudFamilyMembers).toHaveBeenCalledExactlyOnceWith(overview);

  for (const change of [{ syncScopeId: 'solo:user_anna' }, { session: aSession({ userId: 'other' }) }]) {
    const late = ask();
    store.setState(change);
    reply(answer);
    expect(await late).toBeNull();
  }
  expect(reconcileCloudFamilyMembers).toHaveBeenCalledTimes(1);
});

it.each([
  ['the first guest has joined', 'solo:user_anna', 'group:g', 2, true],
  ['the last guest has gone', 'group:g', 'solo:user_anna', 1, true],
  ['the user has joined others', 'solo:user_anna', 'group:other', 1, false],
])('an overview outlasts a new scope, or not, when %s', (_, before, after, people, isKept) => {
  const [then, now] = [before, after].map((syncScopeId) => ({ userId: 'user_anna', syncScopeId }));
  expect(isSameFamily(then, now, { ...overview, members: overview.members.slice(0, people) })).toBe(isKept);
});

it('finds who a member is on the server', () => {
  const userIdOf = (member: object) => findCloudMember(aMember(member), overview)?.userId;
  expect(userIdOf({ accountUserId: 'user_boris' })).toBe('user_boris');
  expect(userIdOf({ id: 'member_user_user_boris' })).toBe('user_boris');
  expect(userIdOf({ contact: ' boris@Example.com' })).toBe('user_boris');
  expect(userIdOf({ contact: '' })).toBeUndefined();

  const namesake = aMember({ id: 'namesake', contact: 'boris@example.com' });
  expect(
    findCloudMember(namesake, overview, [namesake, aMember({ accountUserId: 'user_boris' })]),
  ).toBeUndefined();
});

async function startInvite(state: object, invitation: ApiResult<{ token: string; inviteUrl: string }>) {
  const { store } = await createTestStore(aSnapshot(), { state });
  const steps: string[] = [];
  const step = (name: string) => async () => void steps.push(name);
  store.setState({ syncNow: step('sync') });
  const services = {
    getState: store.getState,
    server: {
      ...kalvioApi,
      createFamilyInvite: async (_token: string, role?: string) => {
        steps.push(`create ${role}`);
        return invitation;
      },
    },
    shareText: async (text: string) => void steps.push(text),
  };
  const error = await inviteToFamily(services, {
    reload: step('reload'),
    messageOf: ({ token }) => `share ${token}`,
  });
  return { error, steps, toast: () => store.getState().toastMessage };
}

it('invites once the server knows the family, then lets the user send the code', async () => {
  const invitation = { ok: true as const, status: 200, data: { token: 'FAM-1', inviteUrl: 'https://x' } };
  const known = await startInvite(signedIn, invitation);
  expect(known.steps.slice(0, 3)).toEqual(['create MEMBER', 'reload', 'share FAM-1']);
  await vi.waitFor(() => expect(known.toast()).toBe('Invite FAM-1 created'));

  const fresh = await startInvite({ ...signedIn, serverVersion: 0 }, invitation);
  expect(fresh.steps.slice(0, 2)).toEqual(['sync', 'create MEMBER']);
});

it('says why there is no invitation', async () => {
  const refused = { ok: false, kind: 'network', message: 'No connection' } as const;
  expect(await startInvite(signedIn, refused)).toMatchObject({
    error: 'No connection',
    steps: ['create MEMBER'],
  });
  const locally = await startInvite({}, refused);
  expect(locally).toMatchObject({ error: null, steps: [] });
  expect(locally.toast()).toBe('Sign in to create cloud invites');
});
