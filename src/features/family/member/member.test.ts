import { describe, expect, it, vi } from 'vitest';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { CycleSchedule, ScheduleConfig } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import { damagedCopies } from '../../../../tests/fixtures/damagedCopies';
import { aCourse, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { changeRole } from './changeRole';
import { courseLine, isCourseLow, remainingText } from './courseLine';
import { memberAccess } from './memberAccess';
import { setPhoto, setPortrait } from './memberPicture';

const anna = aMember();
const boris = aMember({ id: 'boris', name: 'Boris', role: 'HELPER', isCurrentUser: false });
const child = aMember({ id: 'child', role: 'CHILD_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });

describe('access', () => {
  const nothing = {
    canEditProfile: false,
    canAddCourse: false,
    offersDeviceInvite: false,
    canArchive: false,
  };
  it.each<[string, FamilyMember, FamilyMember, object]>([
    ['the organizer of himself', anna, anna, { ...nothing, canEditProfile: true, canAddCourse: true }],
    [
      'the organizer of a member',
      anna,
      boris,
      { canEditProfile: true, canAddCourse: false, offersDeviceInvite: true, canArchive: true },
    ],
    ['with an account', anna, { ...boris, accountUserId: 'u' }, { offersDeviceInvite: false }],
    ['a helper of a child', boris, child, { ...nothing, canEditProfile: true, canAddCourse: true }],
    ['a helper of others', boris, anna, nothing],
    ['an archived member', anna, { ...boris, isArchived: true }, { canSeeSchedule: false }],
  ])('%s', (_, viewer, member, expected) => {
    expect(memberAccess(viewer, member, [])).toMatchObject(expected);
  });

  it('shows what is not archived, as far as it is shared', () => {
    const own = (id: string, changes: object) => aCourse({ id, memberId: 'boris', ...changes });
    const courses = [
      own('paused', { status: 'PAUSED' }),
      own('archived', { status: 'ARCHIVED' }),
      own('secret', { visibility: 'PRIVATE' }),
    ];
    const seenBy = (viewer: FamilyMember) =>
      memberAccess(viewer, boris, courses).visibleCourses.map(({ id }) => id);
    expect([seenBy(anna), seenBy(boris)]).toEqual([['paused'], ['paused', 'secret']]);
  });
});

it.each([
  [30, 6, true],
  [30, 7, false],
  [35, 8, false],
  [10, 4, true],
  [10, 5, false],
])('of a pack of %i, %i units are low: %s', (packSize, remainingUnits, low) => {
  expect(isCourseLow(aCourse({ packSize, remainingUnits }))).toBe(low);
});

const cycle = {
  kind: 'COURSE',
  takeDays: 21,
  repeatCount: null,
  pauseStartMode: 'FROM_PLANNED_CYCLE_END',
  times: ['08:00'],
  titrationSteps: [],
} as const satisfies Partial<CycleSchedule>;
it.each<[ScheduleConfig, RegExp]>([
  [{ kind: 'EVERY_N_HOURS', intervalHours: 8, startTime: '08:00' }, /· every 8 h$/],
  [{ kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00'] }, /tab\. · 08:00$/],
  // Taken every day, methotrexate kills.
  [{ kind: 'DAILY', daysOfWeek: [5], times: ['08:00'] }, /· Weekly \(Fri\) · 08:00$/],
  [{ kind: 'EVERY_N_DAYS', intervalDays: 7, time: '08:00' }, /· Weekly · 08:00$/],
  [{ ...cycle, pauseDays: 7 }, /· Cycle 21\/7 d · 08:00$/],
  [{ ...cycle, pauseDays: 0 }, /tab\. · 08:00$/],
])('writes when a course is taken: %o', (schedule, line) => {
  expect(courseLine(aCourse({ schedule }), '2025-03-10', 'en')).toMatch(line);
});

it('a course that begins next week does not read as taken today', () => {
  const course = aCourse({ startDateIso: '2025-03-17' });
  expect(courseLine(course, '2025-03-16', 'en')).toBe('Starts Mar 17 · 1 tab. · 08:00');
  expect(courseLine(course, '2025-03-17', 'en')).toBe('1 tab. · 08:00');
});

it('writes what is left in the language of the screen', () => {
  expect(remainingText(12.5, 'ru')).toBe('12,5 ед.');
});

it('writes damaged courses too', () => {
  const course = aCourse();
  const schedules = damagedCopies(course.schedule).map((schedule) => ({ ...course, schedule }));
  for (const damaged of [...damagedCopies(course), ...schedules]) {
    expect(courseLine(damaged, '2025-03-10', 'en')).toContain(' · ');
    expect(remainingText(damaged.remainingUnits, 'en')).toMatch(/^-?[\d.]+ u\.$/);
  }
});

async function start({ members = [anna, boris], state = {}, server = {} } = {}) {
  const { store } = await createTestStore(aSnapshot({ members }), { state });
  const services = { getState: store.getState, server: { ...kalvioApi, ...server } };
  const rolesOf = () => store.getState().snapshot.members.map(({ role }) => role);
  const toast = () => store.getState().toastMessage;
  return { store, services, rolesOf, toast };
}
const signedIn = { authMode: 'authenticated', session: aSession() };

describe('roles', () => {
  it('a role decides whether there is a device', async () => {
    const { store, services, toast } = await start();
    expect(await changeRole('boris', 'ADULT_NO_DEVICE', services)).toBeNull();
    expect(store.getState().snapshot.members[1]).toMatchObject({
      role: 'ADULT_NO_DEVICE',
      hasOwnDevice: false,
    });
    expect(toast()).toMatch(/^Role updated: /);
  });

  it('the last organizer remains one, and only an account can take his place', async () => {
    const { services, rolesOf } = await start();
    expect(await changeRole('member_anna', 'HELPER', services)).toMatch(/^Transfer organizer rights/);
    expect(await changeRole('boris', 'ORGANIZER', services)).toMatch(/connected account$/);
    expect(rolesOf()).toEqual(['ORGANIZER', 'HELPER']);
  });

  it('is handed over here where nobody is signed in, else on the server', async () => {
    const members = [anna, { ...boris, accountUserId: 'user_boris' }];
    const here = await start({ members });
    expect(await changeRole('boris', 'ORGANIZER', here.services)).toBeNull();
    expect(here.rolesOf()).toEqual(['HELPER', 'ORGANIZER']);
    expect(here.toast()).toBe('Organizer role transferred to Boris');

    const transferFamilyOrganizer = vi.fn(kalvioApi.transferFamilyOrganizer);
    const there = await start({ members, state: signedIn, server: { transferFamilyOrganizer } });
    expect(await changeRole('boris', 'ORGANIZER', there.services)).toMatch(/connect/i);
    expect(transferFamilyOrganizer).toHaveBeenCalledWith('access-1', { targetUserId: 'user_boris' });
    expect(there.rolesOf()).toEqual(['ORGANIZER', 'HELPER']);
  });
});

it("the user's own photo goes to his account, nobody else's does", async () => {
  const uploadAvatar = vi.fn(async () => ({ ok: true as const, status: 200, data: {} }));
  const { store, services, toast } = await start({ state: signedIn, server: { uploadAvatar } });
  const refreshProfileMe = vi.fn(async () => {});
  store.setState({ refreshProfileMe });
  const photo = 'data:image/jpeg;base64,AAAA';

  await setPhoto('boris', photo, services);
  expect(uploadAvatar).not.toHaveBeenCalled();
  await setPhoto('member_anna', photo, services);
  expect(uploadAvatar).toHaveBeenCalledExactlyOnceWith('access-1', 'AAAA');
  expect(refreshProfileMe).toHaveBeenCalledTimes(1);
  expect(toast()).toBe('Profile photo updated');

  await setPortrait('boris', 'misha', services);
  expect(store.getState().snapshot.members[1]).toMatchObject({ avatarBase64: null, avatarLocalKey: 'misha' });
});
