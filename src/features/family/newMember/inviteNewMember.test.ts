import { expect, it, vi } from 'vitest';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { inviteNewMember } from './inviteNewMember';

const invite = { token: 'FAM-AB12-CD34', inviteUrl: 'https://kalvio.example/i/FAM-AB12-CD34' };

async function start(state: object) {
  const { store } = await createTestStore(aSnapshot(), { state });
  const shareText = vi.fn(async (_text: string) => {});
  const createFamilyInvite = vi.fn(async () => ({ ok: true as const, status: 200, data: invite }));
  const services = { getState: store.getState, server: { createFamilyInvite }, shareText };
  return { store, services, shareText, createFamilyInvite };
}

it.each([
  ['HELPER', 'HELPER'],
  ['MEMBER_WITH_DEVICE', 'MEMBER'],
] as const)('invites a %s once the server knows of the new member', async (role, invitedAs) => {
  const { store, services, shareText, createFamilyInvite } = await start({
    authMode: 'authenticated',
    session: aSession({ accessToken: 'access' }),
  });
  // The invitation does not depend on it.
  const syncNow = vi.fn().mockRejectedValue(new Error('offline'));
  vi.spyOn(console, 'warn').mockReturnValue();
  store.setState({ syncNow });
  shareText.mockRejectedValue(new Error('no share sheet'));

  await inviteNewMember('member_2', role, services);
  expect(createFamilyInvite).toHaveBeenCalledWith('access', invitedAs, 'member_2');
  expect(createFamilyInvite.mock.invocationCallOrder[0]).toBeGreaterThan(
    syncNow.mock.invocationCallOrder[0]!,
  );
  expect(shareText.mock.calls).toEqual([
    [`Join Kalvio: ${invite.inviteUrl} (code ${invite.token}, valid for 7 days)`],
  ]);
});

it('does nothing without an account', async () => {
  const { services, shareText, createFamilyInvite } = await start({});
  await inviteNewMember('member_2', 'HELPER', services);
  expect(createFamilyInvite).not.toHaveBeenCalled();
  expect(shareText).not.toHaveBeenCalled();
});
