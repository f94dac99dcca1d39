import { describe, expect, it, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { aCourse, aMedicine, aMember } from '../../../tests/fixtures/smallFamily';
import { MEMBER_ROLES, type MemberRole } from '../records/enumerations';
import type { FamilyMember } from '../records/member';
import { DEFAULT_TODAY_FOCUS } from '../records/todayFocus';
import {
  canViewerEditCabinetMedicine,
  canViewerMarkSlot,
  canViewerRemindTarget,
  canViewerSeeCabinetMedicine,
  canViewerSeeCourse,
  canViewerSeeMemberIntakes,
  getEffectiveMemberVisibility,
  getMemberVisibilityLabel,
  hasAnyVisibleScheduleForViewer,
  isCoursePrivateToOwner,
  isSupervisedForViewer,
  MEMBER_VISIBILITY_LABELS,
  resolveTodayFocusMemberIds,
} from './access';

function person(id: string, role: MemberRole, overrides: Partial<FamilyMember> = {}): FamilyMember {
  const hasOwnDevice = !role.endsWith('_NO_DEVICE');
  return aMember({ id, role, hasOwnDevice, intakeVisibility: undefined, ...overrides });
}

describe('what a viewer may do with another member', () => {
  const ANSWERS: Record<string, string> = {
    cared: 'sees watches acts',
    seen: 'sees',
    other: 'sees nudges',
    watched: 'sees watches nudges',
    hidden: '',
  };

  function answersOf(viewer: FamilyMember, target: FamilyMember): string {
    const answers = {
      sees: canViewerSeeMemberIntakes(viewer, target),
      watches: isSupervisedForViewer(viewer, target),
      acts: canViewerMarkSlot(viewer, target),
      nudges: canViewerRemindTarget(viewer, target),
    };
    return Object.entries(answers)
      .flatMap(([name, answer]) => (answer ? [name] : []))
      .join(' ');
  }

  // A line for each viewer and a column for each target, both from the organizer to the pet.
  test.each<[string, Partial<FamilyMember>, string]>([
    [
      'whom nothing sets apart',
      {},
      `other other other cared cared cared
       other other other cared cared cared
       other other other seen  seen  seen
       other other other seen  seen  seen
       other other other seen  seen  seen
       other other other seen  seen  seen`,
    ],
    [
      'who has no device, whatever the role says',
      { hasOwnDevice: false, intakeVisibility: 'PRIVATE' },
      `cared cared cared cared cared cared
       cared cared cared cared cared cared
       seen  seen  seen  seen  seen  seen
       seen  seen  seen  seen  seen  seen
       seen  seen  seen  seen  seen  seen
       seen  seen  seen  seen  seen  seen`,
    ],
    [
      'who names the viewer as caregiver',
      { caregiverMemberIds: ['x', 'viewer'] },
      `other other other cared cared cared
       other other other cared cared cared
       other other other cared cared cared
       other other other cared cared cared
       other other other cared cared cared
       other other other cared cared cared`,
    ],
    [
      'who names somebody else as caregiver',
      { caregiverMemberIds: ['x'] },
      `other other other cared cared cared
       other other other seen  seen  seen
       other other other seen  seen  seen
       other other other seen  seen  seen
       other other other seen  seen  seen
       other other other seen  seen  seen`,
    ],
    [
      'who keeps his intakes private',
      { intakeVisibility: 'PRIVATE' },
      `hidden hidden hidden cared cared cared
       hidden hidden hidden cared cared cared
       hidden hidden hidden seen  seen  seen
       hidden hidden hidden seen  seen  seen
       hidden hidden hidden seen  seen  seen
       hidden hidden hidden seen  seen  seen`,
    ],
    [
      'who wants to be supervised',
      { intakeVisibility: 'FAMILY_SUPERVISED' },
      `watched watched watched cared cared cared
       watched watched watched cared cared cared
       watched watched watched seen  seen  seen
       watched watched watched seen  seen  seen
       watched watched watched seen  seen  seen
       watched watched watched seen  seen  seen`,
    ],
  ])('%s', (_name, overrides, table) => {
    const expected = table.split('\n').map((line) => line.trim().split(/\s+/));
    MEMBER_ROLES.forEach((viewerRole, line) => {
      MEMBER_ROLES.forEach((targetRole, column) => {
        const viewer = person('viewer', viewerRole);
        const target = person('target', targetRole, overrides);
        const answers = ANSWERS[expected[line]?.[column] ?? ''];
        expect(`${viewerRole} ${targetRole}: ${answersOf(viewer, target)}`).toBe(
          `${viewerRole} ${targetRole}: ${answers}`,
        );
      });
    });
  });

  it('lets everyone see and mark his own intakes, and nudge or supervise nobody who is himself', () => {
    for (const role of MEMBER_ROLES) {
      const viewer = person('me', role, { intakeVisibility: 'PRIVATE' });
      expect(answersOf(viewer, viewer)).toBe('sees acts');
    }
  });

  it('neither supervises nor nudges archived members', () => {
    const viewer = person('viewer', 'ORGANIZER');
    expect(answersOf(viewer, person('child', 'CHILD_NO_DEVICE', { isArchived: true }))).toBe('sees acts');
    expect(answersOf(viewer, person('son', 'MEMBER_WITH_DEVICE', { isArchived: true }))).toBe('sees');
  });

  it('trusts a device without a viewer, which has nobody to nudge', () => {
    const member = person('m', 'ORGANIZER', { intakeVisibility: 'PRIVATE' });
    expect(canViewerSeeMemberIntakes(undefined, member)).toBe(true);
    expect(canViewerMarkSlot(undefined, member)).toBe(true);
    expect(isSupervisedForViewer(undefined, member)).toBe(false);
    expect(canViewerRemindTarget(undefined, member)).toBe(false);
  });
});

test('an organizer without a device counts as supervised', () => {
  const organizer = person('o', 'ORGANIZER', { hasOwnDevice: false, intakeVisibility: 'PRIVATE' });
  expect(getEffectiveMemberVisibility(organizer)).toBe('FAMILY_SUPERVISED');
});

describe('courses', () => {
  const viewer = person('viewer', 'ORGANIZER');

  test.each([
    ['PRIVATE', 'FAMILY_VIEW', true],
    ['PRIVATE', undefined, true],
    ['SHARED', 'PRIVATE', false],
    [undefined, 'PRIVATE', true],
    [undefined, 'FAMILY_VIEW', false],
    [undefined, 'FAMILY_SUPERVISED', false],
    [undefined, undefined, false],
  ] as const)('a %s course of a %s member is private: %s', (visibility, intakeVisibility, isPrivate) => {
    const owner = person('owner', 'MEMBER_WITH_DEVICE', { intakeVisibility });
    const course = aCourse({ memberId: 'owner', visibility });
    expect(isCoursePrivateToOwner(course, owner)).toBe(isPrivate);
    expect(canViewerSeeCourse(viewer, course, owner)).toBe(!isPrivate);
    expect(canViewerSeeCourse(owner, course, owner)).toBe(true);
    expect(isCoursePrivateToOwner(course, person('owner', 'CHILD_NO_DEVICE', { intakeVisibility }))).toBe(
      false,
    );
  });

  it('is judged by its owner where there is none, and hidden without one', () => {
    const owner = person('owner', 'MEMBER_WITH_DEVICE', { intakeVisibility: 'PRIVATE' });
    expect(canViewerSeeCourse(viewer, undefined, owner)).toBe(false);
    expect(canViewerSeeCourse(viewer, undefined, person('x', 'HELPER'))).toBe(true);
    expect(canViewerSeeCourse(viewer, undefined, undefined)).toBe(false);
    expect(canViewerSeeCourse(viewer, aCourse({ visibility: undefined }), undefined)).toBe(true);
  });

  test.each([
    ['ACTIVE', true],
    ['ARCHIVED', false],
  ] as const)('one shared %s course shows a private member and lets him be nudged: %s', (status, answer) => {
    const member = person('member', 'MEMBER_WITH_DEVICE', { intakeVisibility: 'PRIVATE' });
    const courses = [
      aCourse({ id: 'other', memberId: 'someone', visibility: 'SHARED' }),
      aCourse({ memberId: 'member', visibility: 'SHARED', status }),
    ];
    expect(hasAnyVisibleScheduleForViewer(viewer, member, courses)).toBe(answer);
    expect(canViewerRemindTarget(viewer, member, courses)).toBe(answer);
  });
});

describe('cabinet medicines', () => {
  const shared = aMedicine();
  const own = aMedicine({ visibility: 'PRIVATE', privateOwnerMemberId: 'viewer' });
  const listed = aMedicine({ visibility: 'PRIVATE', privateOwnerMemberId: '', ownerMemberIds: ['viewer'] });
  const foreign = aMedicine({ visibility: 'PRIVATE', privateOwnerMemberId: 'x', ownerMemberIds: ['viewer'] });
  const ownerless = aMedicine({ visibility: 'PRIVATE', ownerMemberIds: [] });

  test.each<[MemberRole, boolean, boolean, boolean]>([
    ['ORGANIZER', true, true, true],
    ['HELPER', true, true, true],
    ['MEMBER_WITH_DEVICE', true, true, false],
    ['ORGANIZER', false, false, true],
    ['HELPER', false, false, true],
    ['ADULT_NO_DEVICE', false, false, false],
    ['CHILD_NO_DEVICE', false, false, false],
    ['PET_NO_DEVICE', false, false, false],
  ])(
    '%s with device %s edits shared ones: %s, or %s under the strict policy',
    (role, device, open, strict) => {
      const viewer = person('viewer', role, { hasOwnDevice: device });
      for (const medicine of [null, shared]) {
        expect(canViewerEditCabinetMedicine(viewer, medicine)).toBe(open);
        expect(canViewerEditCabinetMedicine(viewer, medicine, { cabinetEditPolicy: 'ALL_ADULTS' })).toBe(
          open,
        );
        expect(
          canViewerEditCabinetMedicine(viewer, medicine, { cabinetEditPolicy: 'ORGANIZER_AND_HELPERS' }),
        ).toBe(strict);
      }
      const isAllowed = [own, listed, foreign, ownerless].map((medicine) => [
        canViewerSeeCabinetMedicine(viewer, medicine),
        canViewerEditCabinetMedicine(viewer, medicine, { cabinetEditPolicy: 'ORGANIZER_AND_HELPERS' }),
      ]);
      expect(isAllowed).toEqual([
        [true, true],
        [true, true],
        [false, false],
        [true, true],
      ]);
    },
  );

  it('are all open without a viewer', () => {
    expect(canViewerSeeCabinetMedicine(null, foreign)).toBe(true);
    expect(canViewerEditCabinetMedicine(null, foreign)).toBe(true);
  });
});

describe('the focus of Today', () => {
  const viewer = person('me', 'ORGANIZER');
  const child = person('child', 'CHILD_NO_DEVICE');
  const partner = person('partner', 'HELPER');
  const secretive = person('secretive', 'MEMBER_WITH_DEVICE', { intakeVisibility: 'PRIVATE' });
  const gone = person('gone', 'CHILD_NO_DEVICE', { isArchived: true });
  const members = [child, gone, partner, secretive, viewer];
  const custom = ['partner', 'me', 'secretive', 'gone', 'nobody', 'partner', 'child'];

  test.each([
    ['ONLY_ME', ['me']],
    ['MY_CARE', ['me', 'child']],
    ['CUSTOM', ['me', 'partner', 'child']],
  ] as const)('%s shows %s', (preset, ids) => {
    const focus = { preset, customMemberIds: custom };
    expect(resolveTodayFocusMemberIds(viewer, members, focus)).toEqual(ids);
    expect(resolveTodayFocusMemberIds(undefined, members, focus)).toEqual([
      'child',
      'partner',
      'secretive',
      'me',
    ]);
  });

  it('follows whom the viewer cares for, until he chooses', () => {
    const shown = (...family: FamilyMember[]) =>
      resolveTodayFocusMemberIds(viewer, family, DEFAULT_TODAY_FOCUS);
    expect(shown(viewer, partner)).toEqual(['me']);
    expect(shown(viewer, partner, child)).toEqual(['me', 'child']);
    expect(shown(viewer, partner, { ...child, isArchived: true })).toEqual(['me']);
  });
});

test('the names of the visibilities follow the language', () => {
  syncI18nLocale('en');
  expect(Object.entries(MEMBER_VISIBILITY_LABELS)).toEqual([
    ['PRIVATE', 'Schedule hidden (Private)'],
    ['FAMILY_VIEW', 'Shared cabinet (no feed)'],
    ['FAMILY_SUPERVISED', 'Family supervised'],
  ]);
  syncI18nLocale('ru');
  expect(MEMBER_VISIBILITY_LABELS.FAMILY_SUPERVISED).toBe('Под присмотром семьи');
  expect(getMemberVisibilityLabel('FAMILY_SUPERVISED', 'EN')).toBe('Family supervised');
});
