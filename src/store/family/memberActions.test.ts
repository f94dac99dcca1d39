import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MemberRole } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { aMember, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T10:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const ben = aMember({ id: 'member_ben', name: 'Ben', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
const mila = aMember({
  id: 'member_mila',
  name: 'Mila',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});
const anna = (role: MemberRole) => aMember({ role, updatedAtEpochMs: 1 });
const withoutId = ({ id: _, ...member }: FamilyMember) => member;

it.each([
  ['ORGANIZER', true, true],
  ['HELPER', true, false],
  ['MEMBER_WITH_DEVICE', false, false],
] as const)('lets a %s add a child: %s, an adult: %s', async (role, mayAddChild, mayAddAdult) => {
  const { store } = await createTestStore(aSnapshot({ members: [anna(role)] }));
  const { addMember } = store.getState();
  const added = [await addMember(withoutId(mila)), await addMember(withoutId(ben))].map(Boolean);
  expect(added).toEqual([mayAddChild, mayAddAdult]);
  const count = 1 + Number(mayAddChild) + Number(mayAddAdult);
  expect(store.getState().snapshot.members).toHaveLength(count);
});

it('gives pets an id of their own, and trusts a device without members', async () => {
  const { store, saved } = await createTestStore(aSnapshot({ members: [] }));
  const id = await store.getState().addMember({ ...withoutId(mila), name: 'Rex', role: 'PET_NO_DEVICE' });
  expect(id).toMatch(/^pet_[0-9a-f]{8}$/);
  expect(store.getState().toastMessage).toBe('Profile added: Rex');
  expect((await saved()).outbox).toMatchObject([
    { entityType: 'family_member', entityId: id, operation: 'CREATE', payloadJson: '{}' },
  ]);
});

it('keeps what only the organizer decides when others edit themselves or those in their care', async () => {
  const self = anna('HELPER');
  const { store } = await createTestStore(aSnapshot({ members: [self, ben, mila] }));
  const { updateMember } = store.getState();

  const edited = { ...self, name: 'Ann', role: 'ORGANIZER' as const, accountUserId: 'user_ben' };
  expect(await updateMember(edited)).toBe(true);
  expect(await updateMember({ ...mila, notes: 'asthma', hasOwnDevice: true })).toBe(true);
  expect(await updateMember({ ...ben, name: 'Benny' })).toBe(false);
  expect(store.getState().toastMessage).toBe("You don't have permission to edit this profile");

  const now = { updatedAtEpochMs: Date.now() };
  expect(store.getState().snapshot.members).toEqual([
    { ...self, name: 'Ann', ...now },
    ben,
    { ...mila, notes: 'asthma', ...now },
  ]);
});

it('never leaves a family without an organizer', async () => {
  const second = { ...ben, role: 'ORGANIZER' as const };
  const { store, saved } = await createTestStore(aSnapshot({ members: [anna('ORGANIZER'), second] }));
  const { archiveMember, restoreMember, updateMember } = store.getState();

  expect(await archiveMember(second.id)).toBe(true);
  expect(await archiveMember('member_anna')).toBe(false);
  expect(store.getState().toastMessage).toBe('Cannot archive the only family organizer');
  await restoreMember(second.id);
  expect(store.getState().toastMessage).toBe('Profile "Ben" restored');

  expect(store.getState().snapshot.members.map(({ isArchived }) => isArchived)).toEqual([false, false]);
  expect((await saved()).outbox.map(({ operation }) => operation)).toEqual(['ARCHIVE', 'RESTORE']);
  expect([await archiveMember('nobody'), await updateMember(mila)]).toEqual([false, false]);
});

it('names each caregiver once', async () => {
  const { store, saved } = await createTestStore(aSnapshot({ members: [anna('ORGANIZER'), mila] }));
  await store.getState().setDependentCaregivers(mila.id, ['b', 'a', 'b']);
  expect(store.getState()).toMatchObject({
    toastMessage: null,
    snapshot: { members: [{}, { caregiverMemberIds: ['b', 'a'] }] },
  });
  expect((await saved()).outbox).toMatchObject([
    { operation: 'UPDATE_CAREGIVERS', payloadJson: '{"caregiverMemberIds":["b","a"]}' },
  ]);
});

it('leaves the family to its organizer', async () => {
  const family = aSnapshot({ members: [anna('HELPER'), ben, mila] });
  const { store } = await createTestStore(family);
  const actions = store.getState();
  const refusals = [
    [() => actions.archiveMember(mila.id), 'Only the organizer can archive members'],
    [() => actions.restoreMember(mila.id), 'Only the organizer can restore members'],
    [() => actions.setDependentCaregivers(mila.id, []), 'Only the organizer can assign caregivers'],
    [
      () => actions.updateFamilySettings({ allowFamilyNudges: false }),
      'Only the organizer can change family settings',
    ],
  ] as const;
  for (const [act, toast] of refusals) {
    await act();
    expect(store.getState().toastMessage).toBe(toast);
  }
  expect(await actions.renameSpace('Ours')).toEqual({
    ok: false,
    error: 'Only the organizer can rename the family space',
  });
  expect(store.getState()).toMatchObject({ snapshot: family, outbox: [] });
});
