/*
 * Checks families through the client against a server in the same process: invitations, handing
 * over, removal and reminders. Each test calls `familyOfTwo` first, which starts a server, signs
 * both users in and lets Ben accept Anna's invitation. The client returns failures as values, so
 * the tests compare status and code instead of catching errors.
 */
import { expect, it, vi } from 'vitest';
import { readFields } from '@/data/wire/readJson';
import { startInProcess } from '../startInProcess';

/** Anna's family, which Ben has joined. */
async function familyOfTwo() {
  const { client, server } = startInProcess();
  const tokenOf = (name: string) => server.signIn(`${name}@example.org`).accessToken ?? '';
  // Anna signs in first, so she is the first user in the server's data and Ben the second; the
  // test of removal finds him at index 1.
  const [anna, ben] = [tokenOf('anna'), tokenOf('ben')];
  const invite = await client.createFamilyInvite(anna);
  if (!invite.ok) throw new Error(invite.message);
  const { token } = invite.data;
  await client.acceptFamilyInvite(ben, token);
  return { server, client, tokenOf, anna, ben, token };
}

it('an invitation serves one person, for seven days', async () => {
  const { client, tokenOf, anna, ben, token } = await familyOfTwo();
  // The same used invitation is answered by who asks: a stranger gets a 409, while Ben, who used
  // it, is told that he is a member and may accept again without being added twice.
  expect(await client.previewFamilyInvite(token)).toMatchObject({ status: 409, code: 'INVITE_ALREADY_USED' });
  expect(await client.previewFamilyInvite(token, ben)).toMatchObject({ data: { alreadyMember: true } });
  expect(await client.acceptFamilyInvite(ben, token)).toMatchObject({ data: { members: [{}, {}] } });
  expect(await client.acceptFamilyInvite(tokenOf('carol'), token)).toMatchObject({
    code: 'INVITE_ALREADY_USED',
  });
  expect(await client.previewFamilyInvite('FAM-NO')).toMatchObject({ status: 404 });

  // Expiry needs a second, unused invitation, as the first one is already refused for being used.
  const other = await client.createFamilyInvite(anna, 'HELPER');
  const code = other.ok ? other.data.token : '';
  expect(await client.previewFamilyInvite(code)).toMatchObject({
    data: { organizerName: 'anna', role: 'HELPER' },
  });
  // The inner `Date.now()` still gives the real time, since a fresh spy calls through until its
  // return value is set. The clock then stands seven days on, at the end of the validity or just
  // past it. The preview carries no access token, so expired sessions play no part.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 7 * 86_400_000);
  expect(await client.previewFamilyInvite(code)).toMatchObject({ status: 410, code: 'INVITE_EXPIRED' });
  vi.restoreAllMocks();
});

it('an organizer hands the family over before he goes', async () => {
  const { client, anna, ben } = await familyOfTwo();
  const mustTransfer = { status: 409, code: 'ORGANIZER_TRANSFER_REQUIRED' };
  expect(await client.leaveFamily(anna)).toMatchObject(mustTransfer);
  expect(await client.deleteServerAccount(anna)).toMatchObject(mustTransfer);
  expect(await client.renameFamily(ben, 'Ours')).toMatchObject({ status: 403 });
  // The space and the capital letter show that the address is normalized before the search. The
  // members keep their order and only the roles change.
  expect(await client.transferFamilyOrganizer(anna, { targetEmail: ' Ben@example.org' })).toMatchObject({
    data: { members: [{ role: 'MEMBER' }, { role: 'ORGANIZER' }] },
  });
  expect(await client.leaveFamily(anna)).toMatchObject({ ok: true });
  // `toMatchObject` compares the length of arrays, so this also proves that Anna is gone.
  expect(await client.getFamilyOverview(ben)).toMatchObject({
    data: { members: [{ email: 'ben@example.org' }] },
  });
});

it('a removed member hears of it when his device synchronises', async () => {
  const { server, client, anna, ben } = await familyOfTwo();
  const scopeOf = async (token: string) => {
    const answer = await client.pullSync(token, 0);
    return answer.ok ? (readFields<{ syncScopeId: string }>(answer.data).syncScopeId ?? '') : '';
  };
  // Read before the removal, because Ben's device would still send this old scope afterwards.
  const scope = await scopeOf(ben);
  expect(scope).toBe(await scopeOf(anna));
  const benId = server.data.users[1].id;
  await client.removeFamilyMember(anna, benId);
  // A push with the old scope fails and names the new one, whereas the pull below succeeds and
  // only flags the change.
  expect(await client.pushSyncDelta(ben, { syncScopeId: scope, mutations: [] })).toMatchObject({
    code: 'SYNC_SCOPE_CHANGED',
    conflict: { syncScopeId: `solo:${benId}` },
  });
  expect(await client.pullSyncDelta(ben, 0, 0, scope)).toMatchObject({ data: { scopeChanged: true } });
  // Anna is alone again, and what her device called the family before Ben came still counts.
  expect(await client.pullSyncDelta(anna, 0, 0, scope)).toMatchObject({ data: { scopeChanged: false } });
});

it('a reminder reaches the others until it is read', async () => {
  const { client, anna, ben } = await familyOfTwo();
  await client.sendFamilyReminder(anna, { targetMemberName: 'Ben', medicationName: 'Paracetamol' });
  const overview = await client.getFamilyOverview(ben);
  // If the overview fails, the empty list leaves `reminder` undefined and the next expectation
  // fails.
  const [reminder] = (overview.ok && overview.data.unreadReminders) || [];
  expect(reminder).toMatchObject({ fromDisplayName: 'anna', medicationName: 'Paracetamol' });
  await client.ackFamilyReminder(ben, reminder.id);
  expect(await client.getFamilyOverview(ben)).toMatchObject({
    data: { recentReminders: [{ id: reminder.id }], unreadReminders: [] },
  });
  expect(await client.getFamilyOverview(anna)).toMatchObject({ data: { recentReminders: [] } });
});
