import { beforeEach, describe, expect, it, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import type { MemberNameDisplayMode } from '../records/enumerations';
import type { FamilyMember } from '../records/member';
import {
  type CloudFamily,
  deriveMemberDisplayName,
  deriveMemberInitials,
  type FamilyJoinContext,
  findExplicitUserMember,
  formatMemberDisplayName,
  type MemberIdentity,
  rebindSnapshotToCurrentUser,
  reconcileFamilySnapshotWithCloudMembers,
  resolveCurrentUserMember,
} from './memberIdentity';

beforeEach(() => {
  syncI18nLocale('en');
});

const self = aMember({ id: 'member_self', name: 'You' });

function person(id: string, overrides: Partial<FamilyMember> = {}): FamilyMember {
  return aMember({ id, name: id, role: 'MEMBER_WITH_DEVICE', isCurrentUser: false, ...overrides });
}

test.each([
  [{ displayName: ' Anna Lee ', email: 'x@mail.example' }, 'Anna Lee'],
  [{ displayName: ' ', email: ' anna.lee@mail.example' }, 'Anna.lee'],
  [{ email: 'vk77@local.invalid' }, 'Member'],
  [{ email: '@mail.example' }, 'Member'],
  [{}, 'Member'],
])('an account %o is called %s', (account, name) => {
  expect(deriveMemberDisplayName(account)).toBe(name);
});

test.each<[MemberNameDisplayMode, string, string]>([
  ['FULL', 'Anna Maria Lee', 'Anna Maria Lee'],
  ['FIRST_NAME', 'Anna', 'Anna'],
  ['INITIALS', 'AM', 'AM'],
  ['AVATAR_ONLY', '', 'Anna'],
])('%s shows "%s", and "%s" where there is no avatar', (mode, name, nameAlone) => {
  const member = aMember({ name: ' Anna Maria Lee ', initials: ' ' });
  expect(formatMemberDisplayName(member, mode)).toBe(name);
  expect(formatMemberDisplayName(member, mode, true)).toBe(nameAlone);
});

it('finds initials for every name', () => {
  expect(formatMemberDisplayName(aMember({ name: 'Anna', initials: 'zz' }), 'INITIALS')).toBe('zz');
  expect(formatMemberDisplayName(aMember({ name: ' ', initials: '' }), 'INITIALS')).toBe('?');
  expect(deriveMemberInitials('анна мария ли')).toBe('АМ');
  expect(deriveMemberInitials('  ')).toBe('M');
  expect(deriveMemberInitials('𝒜nna Berg')).toBe('𝒜B');
});

describe('finding the signed-in user', () => {
  const bound = person('bound', { accountUserId: 'u1', contact: 'a@mail.example', name: 'Anna' });
  const free = person('free', { contact: 'b@mail.example', name: 'Boris' });
  const twin = person('twin', { name: 'Boris ' });
  const child = person('child', { role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const family = [child, bound, free, twin];

  test.each([
    ['the account', { userId: ' u1 ', email: 'b@mail.example' }, 'bound'],
    ['the id of a member made from the account', { userId: 'free' }, 'free'],
    ['the address', { userId: 'u2', email: ' B@Mail.example' }, 'free'],
    ['no address that belongs to another account', { userId: 'u2', email: 'a@mail.example' }, undefined],
    ['the address of a bound member, without an account', { email: 'a@mail.example' }, 'bound'],
    ['a name that only one has', { displayName: 'ANNA' }, 'bound'],
    ['no name that two have', { displayName: 'boris' }, undefined],
    ['no placeholder address', { email: 'x@local.invalid' }, undefined],
    ['nobody when signed out', undefined, undefined],
  ])('matches %s', (_how, identity, id) => {
    const members = [...family, person('odd', { contact: 'x@local.invalid' })];
    expect(findExplicitUserMember(members, identity)?.id).toBe(id);
  });

  test.each([
    ['the unbound current member', [bound, free, { ...twin, isCurrentUser: true }], 'u9', 'twin'],
    ['a person where nobody has an account', [child, free], 'u9', 'free'],
    ['the current member', [child, { ...bound, isCurrentUser: true }], undefined, 'bound'],
    ['the own member in the archive', [free, { ...bound, isArchived: true }], 'u1', 'bound'],
    ['the first member', [child, bound], undefined, 'child'],
    ['an active member', [{ ...bound, isArchived: true, isCurrentUser: true }, child], undefined, 'child'],
    ['an archived one where all are', [{ ...bound, isArchived: true }], undefined, 'bound'],
  ])('guesses %s', (_which, members, userId, id) => {
    expect(resolveCurrentUserMember(members, userId ? { userId } : null)?.id).toBe(id);
  });

  it("takes a user without a member for a guest, never for another account's member or a child of his name", () => {
    const organizer = { ...bound, role: 'ORGANIZER', isCurrentUser: true } as const;
    const identity = { userId: 'u9', displayName: 'child' };
    // Boris has yet to join.
    expect(resolveCurrentUserMember([organizer, free, child], identity)).toMatchObject({
      id: 'member_user_u9',
      role: 'MEMBER_WITH_DEVICE',
    });
    const { members } = rebindSnapshotToCurrentUser(aSnapshot({ members: [organizer, child] }), identity);
    expect(members).toEqual([{ ...organizer, isCurrentUser: false }, child]);
  });

  it('finds nobody in an empty family', () => {
    expect(resolveCurrentUserMember([], { userId: 'u1' })).toBeUndefined();
    expect(resolveCurrentUserMember(undefined, null)).toBeUndefined();
  });
});

describe('binding the signed-in user', () => {
  const identity = { userId: 'u1', email: ' Anna@Mail.example ', avatarBase64: 'data:new' };

  it('binds the only member of a new family once', () => {
    const snapshot = aSnapshot({ members: [{ ...self, isCurrentUser: false, avatarLocalKey: 'old' }] });
    const bound = rebindSnapshotToCurrentUser(snapshot, identity);
    expect(bound.members).toEqual([
      { ...self, accountUserId: 'u1', contact: 'anna@mail.example', avatarBase64: 'data:new' },
    ]);
    expect(bound.members[0]).not.toHaveProperty('avatarLocalKey');
    expect(rebindSnapshotToCurrentUser(bound, identity)).toBe(bound);
  });

  it('moves the mark of the current user, and leaves everyone else alone', () => {
    const other = person('other');
    const snapshot = aSnapshot({ members: [self, other, person('me', { accountUserId: 'u1' })] });
    const { members } = rebindSnapshotToCurrentUser(snapshot, { userId: 'u1' });
    expect(members.map((member) => member.isCurrentUser)).toEqual([false, false, true]);
    expect(members[1]).toBe(other);
  });

  test.each([
    ['nobody is signed in', [self], null],
    ['the account is empty', [self], { userId: '', avatarBase64: 'data:new' }],
    ['the only member is a child', [person('c', { role: 'CHILD_NO_DEVICE' })], identity],
    ['the only member is someone else', [person('c', { accountUserId: 'u2' })], identity],
  ])('changes nothing when %s', (_case, members, account) => {
    const snapshot = aSnapshot({ members });
    expect(rebindSnapshotToCurrentUser(snapshot, account)).toBe(snapshot);
  });
});

describe('bringing in the server’s people', () => {
  const me = { userId: 'u1', email: 'anna@mail.example', displayName: 'Anna' };
  const anna = { ...me, role: 'MEMBER' };
  const boris = { userId: 'u2', email: 'boris@mail.example', displayName: 'Boris', role: 'MEMBER' };

  function overview(owner: string, ...members: CloudFamily['members'] & object): CloudFamily {
    return { group: { name: 'The Lees', ownerUserId: owner }, members };
  }
  function reconcile(
    members: FamilyMember[],
    cloud: CloudFamily,
    identity?: MemberIdentity,
    joined?: FamilyJoinContext,
  ) {
    return reconcileFamilySnapshotWithCloudMembers(aSnapshot({ members }), cloud, identity, joined);
  }

  it('gives the first member to the owner, and the user who joined him a member of his own', () => {
    const { snapshot, changedMemberIds, resolvedCurrentMember } = reconcile(
      [self],
      overview('u2', boris, anna),
      me,
    );
    expect(snapshot.members).toMatchObject([
      { id: 'member_self', accountUserId: 'u2', role: 'ORGANIZER', isCurrentUser: false },
      {
        id: 'member_user_u1',
        name: 'Anna',
        initials: 'A',
        role: 'MEMBER_WITH_DEVICE',
        contact: 'anna@mail.example',
        isCurrentUser: true,
      },
    ]);
    expect(changedMemberIds).toEqual(['member_self', 'member_user_u1']);
    expect(resolvedCurrentMember).toBe(snapshot.members[1]);
  });

  it('finds nothing to do the second time', () => {
    const cloud = overview('u1', anna, boris);
    const first = reconcileFamilySnapshotWithCloudMembers(aSnapshot({ members: [self] }), cloud, me);
    const second = reconcileFamilySnapshotWithCloudMembers(first.snapshot, cloud, me);
    expect(second).toMatchObject({ changed: false, changedMemberIds: [] });
    expect(second.snapshot).toBe(first.snapshot);
  });

  it('binds who joined to the member that the invite was made for, and brings him back', () => {
    const son = person('son', { isArchived: true });
    const joined = { targetMemberId: 'son', joiningUserId: 'u1', acceptedRole: 'helper' };
    const owner = person('owner', { accountUserId: 'u2', role: 'ORGANIZER' });
    const { snapshot } = reconcile([owner, son], overview('u2', boris), me, joined);
    expect(snapshot.members).toHaveLength(2);
    expect(snapshot.members[1]).toMatchObject({ accountUserId: 'u1', role: 'HELPER', isArchived: false });

    const child = person('son', { role: 'CHILD_NO_DEVICE' });
    const ids = reconcile([owner, child], overview('u2', boris), me, joined).changedMemberIds;
    expect(ids).toContain('member_user_u1');
  });

  test.each([
    ['MEMBER_WITH_DEVICE', 'HELPER', 'HELPER'],
    ['HELPER', 'MEMBER', 'HELPER'],
    ['ORGANIZER', 'MEMBER', 'MEMBER_WITH_DEVICE'],
    ['ORGANIZER', 'HELPER', 'HELPER'],
    ['CHILD_NO_DEVICE', 'MEMBER', 'MEMBER_WITH_DEVICE'],
  ] as const)('turns a %s whom the server lists as %s into a %s', (role, listed, result) => {
    const members = [person('owner', { accountUserId: 'u1' }), person('b', { accountUserId: 'u2', role })];
    const { snapshot } = reconcile(members, overview('u1', { ...boris, role: listed }));
    expect(snapshot.members[1]).toMatchObject({ role: result, hasOwnDevice: true });
  });

  test.each([
    ['by address', [person('b', { contact: 'Boris@mail.example' })], ['b']],
    ['by a name that only one has', [person('b', { name: 'boris' })], ['b']],
    [
      'not by a name that two have',
      [person('b', { name: 'Boris' }), person('c', { name: 'Boris' })],
      ['member_user_u2'],
    ],
    ['not when he has no device', [person('b', { name: 'Boris', hasOwnDevice: false })], ['member_user_u2']],
  ])('recognises a member %s', (_how, members, changed) => {
    const owner = person('owner', { accountUserId: 'u1', role: 'ORGANIZER' });
    expect(reconcile([owner, ...members], overview('u1', boris)).changedMemberIds).toEqual(changed);
  });

  it('takes the user’s own picture always, and those of others only where there is none', () => {
    const members = [
      person('a', { accountUserId: 'u1', role: 'ORGANIZER', avatarBase64: 'old', avatarLocalKey: 'key' }),
      person('b', { accountUserId: 'u2', avatarBase64: 'old' }),
    ];
    const cloud = overview('u1', { ...anna, avatarBase64: 'listed' }, { ...boris, avatarBase64: 'listed' });
    const { snapshot } = reconcile(members, cloud, { ...me, avatarBase64: 'own' });
    expect(snapshot.members.map((member) => member.avatarBase64)).toEqual(['own', 'old']);
    expect(snapshot.members[0]).not.toHaveProperty('avatarLocalKey');
  });

  test.each([
    ['My space', 'Smiths', 'Smiths'],
    ['Менің кеңістігім', 'Smiths', 'Smiths'],
    ['', 'Smiths', 'Smiths'],
    ['Home', 'Smiths', 'Home'],
    ['My space', ' ', 'My space'],
  ])('a space called "%s" in the group "%s" is then called "%s"', (spaceName, name, result) => {
    const cloud = { group: { name, ownerUserId: '' } };
    const snapshot = aSnapshot({ spaceName });
    const reconciled = reconcileFamilySnapshotWithCloudMembers(snapshot, cloud);
    expect(reconciled.snapshot.spaceName).toBe(result);
    expect(reconciled.changed).toBe(spaceName !== result);
  });
});
