import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ApiResult } from '@/data/server/types';
import { aCourse, aMedicine, aMember, aSnapshot, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { aSession } from '../testing/aSession';
import { createTestStore } from '../testing/createTestStore';

const at = (time: string) => vi.setSystemTime(new Date(`${FIRST_DAY}T${time}`));

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T10:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const mila = aMember({
  id: 'member_mila',
  role: 'CHILD_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});

it('sets what the family sees of a member and of a course', async () => {
  const { store, saved } = await createTestStore(aSnapshot({ medications: [aCourse()] }));
  const { setMemberIntakeVisibility, setCourseVisibility } = store.getState();
  const toasts: (string | null)[] = [];
  const say = () => toasts.push(store.getState().toastMessage);

  await setMemberIntakeVisibility('member_anna', 'FAMILY_SUPERVISED').then(say);
  await setCourseVisibility('course_paracetamol', 'PRIVATE').then(say);
  await setCourseVisibility('course_paracetamol').then(say);

  expect(toasts).toEqual([
    'Privacy updated: Family supervised',
    'Course hidden from family (visible only to you)',
    'Course inherits profile privacy settings',
  ]);
  const { snapshot, outbox } = await saved();
  expect(snapshot?.members[0].intakeVisibility).toBe('FAMILY_SUPERVISED');
  expect(snapshot?.medications).toEqual([aCourse()]);
  expect(outbox.map(({ payloadJson }) => payloadJson)).toEqual([
    '{"intakeVisibility":"FAMILY_SUPERVISED"}',
    '{"visibility":"PRIVATE"}',
    '{}',
  ]);
});

it('hides nothing about those who are cared for', async () => {
  const family = aSnapshot({ members: [aMember(), mila], medications: [aCourse({ memberId: mila.id })] });
  const { store } = await createTestStore(family);
  const { setMemberIntakeVisibility, setCourseVisibility } = store.getState();
  await setMemberIntakeVisibility(mila.id, 'PRIVATE');
  expect(store.getState().toastMessage).toMatch(/always visible to caregivers$/);
  await setCourseVisibility('course_paracetamol', 'PRIVATE');
  expect(store.getState().toastMessage).toMatch(/always visible to family caregivers$/);
  expect(store.getState()).toMatchObject({ snapshot: family, outbox: [] });
});

const nudge = { targetMemberName: 'Ben', medicationName: 'Zinc', slotId: 'slot_1' };

it('sends a nudge, and lets half an hour pass before the next', async () => {
  const sendFamilyReminder = vi
    .fn(async (): Promise<ApiResult<unknown>> => ({ ok: true, status: 200, data: {} }))
    .mockResolvedValueOnce({ ok: false, kind: 'network', message: 'offline' });
  const { store } = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession() },
    server: { sendFamilyReminder },
  });
  const { sendFamilyIntakeReminder: send } = store.getState();
  const toast = () => store.getState().toastMessage;

  expect(await send(nudge)).toBe(false);
  expect(toast()).toBe('Could not send reminder');
  expect(await send(nudge)).toBe(true);
  expect(toast()).toBe('Reminder sent (Ben)');
  expect(sendFamilyReminder).toHaveBeenLastCalledWith('access-1', {
    ...nudge,
    message: 'Ben: gentle reminder to take Zinc',
  });

  at('10:29:30');
  expect(await send({ ...nudge, targetMemberName: ' BEN ' })).toBe(false);
  expect(toast()).toBe('You can send another reminder in 1 min.');
  at('10:30');
  expect(await send(nudge)).toBe(true);

  await store.getState().updateFamilySettings({ nudgeCooldownMinutes: 0 });
  expect(await send(nudge)).toBe(true);
});

it.each([
  ['the family wants none', { allowFamilyNudges: false }, '10:00', /disabled/],
  ['it is night', {}, '23:00', /Quiet hours/],
  ['nobody is signed in', { nudgeRespectQuietHours: false }, '23:00', /Sign in/],
])('sends no nudge when %s', async (_, familySettings, time, toast) => {
  at(time);
  const { store } = await createTestStore(aSnapshot({ familySettings }));
  expect(await store.getState().sendFamilyIntakeReminder(nudge)).toBe(false);
  expect(store.getState().toastMessage).toMatch(toast);
});

const unlockedEarlier = '2024-12-24T18:00:00.000Z';

it('celebrates an achievement once for each account', async () => {
  const { store, services, saved } = await createTestStore(aSnapshot());
  const { unlockAchievement } = store.getState();

  expect(await unlockAchievement('first_report_prepared')).toBe(true);
  expect(store.getState().recentUnlockedAchievement).toBe('first_report_prepared');
  const unlocks = { 'local::first_report_prepared': new Date().toISOString() };
  const { snapshot, outbox } = await saved();
  expect(snapshot?.achievementUnlocks).toEqual(unlocks);
  expect(outbox).toMatchObject([
    {
      entityId: 'achievement_first_report_prepared',
      operation: 'UNLOCK_ACHIEVEMENT',
      payloadJson: '{"userId":"local","achievementId":"first_report_prepared"}',
    },
  ]);
  const onDevice = await services.secureStorage.readPreference('kalvio_achievements_v1');
  expect(JSON.parse(onDevice ?? '')).toEqual(unlocks);
  expect(await unlockAchievement('first_report_prepared')).toBe(false);

  store.setState({ authMode: 'authenticated', session: aSession() });
  expect(await unlockAchievement('first_report_prepared', { silent: true })).toBe(true);
  expect(Object.keys(store.getState().snapshot.achievementUnlocks ?? {})).toHaveLength(2);
});

it('remembers what this device has seen achieved before', async () => {
  const { store, services } = await createTestStore(aSnapshot());
  const unlocks = {
    'local::cabinet_assembled': unlockedEarlier,
    'user_ben::cabinet_assembled': unlockedEarlier,
  };
  await services.secureStorage.savePreference('kalvio_achievements_v1', JSON.stringify(unlocks));
  expect(await store.getState().unlockAchievement('cabinet_assembled')).toBe(false);
  expect(store.getState()).toMatchObject({
    outbox: [],
    recentUnlockedAchievement: null,
    snapshot: { achievementUnlocks: unlocks },
  });
});

it('sees from the family what has been achieved, and says nothing of it', async () => {
  const ben = aMember({ id: 'member_ben', isCurrentUser: false });
  const { store } = await createTestStore(
    aSnapshot({ members: [aMember(), mila], cabinetMedicines: [aMedicine()] }),
  );
  const { reconcileDerivedAchievements } = store.getState();
  const unlocked = () => Object.keys(store.getState().snapshot.achievementUnlocks ?? {});

  await reconcileDerivedAchievements();
  expect(unlocked()).toEqual(['local::cabinet_assembled']);
  store.setState(({ snapshot }) => ({ snapshot: { ...snapshot, members: [...snapshot.members, ben] } }));
  await reconcileDerivedAchievements();
  expect(unlocked()).toContain('local::family_access_configured');
  expect(store.getState().recentUnlockedAchievement).toBeNull();
});

it('drops an achievement of a user who has signed out meanwhile', async () => {
  const { store, services } = await createTestStore(aSnapshot());
  const unlocked = store.getState().unlockAchievement('first_report_prepared');
  await store.getState().logout();
  expect(await unlocked).toBe(false);
  expect(store.getState().outbox).toEqual([]);
  expect(await services.secureStorage.readPreference('kalvio_achievements_v1')).toBeFalsy();
});
