import { expect, it, vi } from 'vitest';
import { todayIso } from '@/core/dates';
import type { AppLanguage } from '@/core/languages';
import { createEmptySnapshot } from '@/domain/records/emptySnapshot';
import { createTestStore } from '@/store/testing/createTestStore';
import type { ShellServices } from '../shellServices';
import { carryOut, NOTHING_ADDED } from './carryOut';
import { initialAnswers, type OnboardingAnswers, timeOrDefault } from './onboardingAnswers';
import { ONBOARDING_STEPS, type OnboardingStep, stepAfter, stepBefore } from './onboardingSteps';

const ANSWERS: OnboardingAnswers = {
  ownerName: ' Anna Maria Lee ',
  spaceName: 'Our home',
  memberName: 'Grandma Mary ',
  medicationName: ' Vitamin D3',
  intakeTime: '21:15',
  isMasked: false,
};

async function begin() {
  const { store, services: parts, saved } = await createTestStore(createEmptySnapshot());
  const { storage, notifications, secureStorage: preferences } = parts;
  const services: ShellServices = { getState: store.getState, notifications, preferences };
  const family = () => store.getState().snapshot;
  /** Passes all steps once, pressing again where a save failed. */
  const passAll = async (answers: OnboardingAnswers) => {
    let added = NOTHING_ADDED;
    for (const { key } of ONBOARDING_STEPS) {
      const outcome = await carryOut(key, answers, added, services);
      added = outcome.isSaved ? outcome.added : (await carryOut(key, answers, outcome.added, services)).added;
    }
    return added;
  };
  return { store, storage, services, saved, family, passAll };
}

it.each<[string, OnboardingStep[]]>([
  ['Vitamin D3', ['profile', 'member', 'medication', 'time', 'notifications', 'privacy', 'invite']],
  [' ', ['profile', 'member', 'medication', 'notifications', 'privacy', 'invite']],
])('with the medication "%s" it goes the same way forth and back', (medication, path) => {
  const walk = (start: OnboardingStep, next: typeof stepAfter) => {
    const passed: OnboardingStep[] = [];
    for (let step: OnboardingStep | null = start; step; step = next(step, medication)) passed.push(step);
    return passed;
  };
  expect(walk('profile', stepAfter)).toEqual(path);
  expect(walk('invite', stepBefore)).toEqual(path.toReversed());
});

it.each<[AppLanguage, string | undefined, string | undefined, string, string]>([
  ['EN', undefined, undefined, '', ''],
  ['KK', undefined, undefined, '', ''],
  ['RU', ' Viza', 'Varevid Family', '', ''],
  ['BE', 'Вы', 'Our home', '', 'Our home'],
  ['EN', 'My space', 'You', 'My space', 'You'],
])('%s: of the names %s and %s it offers only chosen ones', (language, name, space, owner, spaceName) => {
  const snapshot = createEmptySnapshot(name, space, undefined, language);
  expect(initialAnswers(snapshot)).toMatchObject({ ownerName: owner, spaceName, isMasked: true });
});

it.each([
  ['07:05', '07:05'],
  ['7:05', '08:30'],
  ['24:00', '08:30'],
  ['', '08:30'],
])('the time "%s" means %s', (text, time) => {
  expect(timeOrDefault(text)).toBe(time);
});

it('turns the answers into a named space, a member and her course', async () => {
  const { family, passAll, saved } = await begin();
  await passAll(ANSWERS);

  const [owner, member] = family().members;
  expect(owner).toMatchObject({ name: 'Anna Maria Lee', initials: 'AM', isCurrentUser: true });
  expect(member).toMatchObject({ name: 'Grandma Mary', initials: 'GR', role: 'ADULT_NO_DEVICE' });
  expect(family()).toMatchObject({
    spaceName: 'Our home',
    reminderSettings: { privacyLockscreenMasked: false },
    medications: [
      {
        name: 'Vitamin D3',
        memberId: member.id,
        schedule: { kind: 'DAILY', times: ['21:15'] },
        startDateIso: todayIso(),
        dailyConsumption: 1,
      },
    ],
  });
  expect(family().intakeSlots.length).toBeGreaterThan(6);
  expect((await saved()).snapshot).toEqual(family());
});

it('gives the course to the user when nobody else was named, and changes nothing without answers', async () => {
  const { family, passAll } = await begin();
  const before = family();
  const none = { ownerName: ' ', spaceName: ' ', memberName: '', medicationName: ' ' };
  await passAll({ ...ANSWERS, ...none, isMasked: true });
  expect(family()).toEqual(before);

  await passAll({ ...ANSWERS, ...none, medicationName: 'Iron' });
  expect(family().medications).toMatchObject([{ name: 'Iron', memberId: 'member_self' }]);
});

it('adds nobody and nothing twice: on the way back, after a new start, or when saving fails', async () => {
  const { family, passAll, services, store } = await begin();
  const save = vi.spyOn(store.getState(), 'addMember');
  const added = await passAll(ANSWERS);
  await carryOut('member', { ...ANSWERS, memberName: 'Mary' }, added, services);
  await carryOut('time', { ...ANSWERS, intakeTime: '09:00' }, added, services);
  await passAll(ANSWERS);
  expect(save).toHaveBeenCalledOnce();
  expect(family().members).toHaveLength(2);
  expect(family().medications).toHaveLength(1);
});

it('keeps what could not be saved for the next save', async () => {
  const { family, passAll, services, saved, storage } = await begin();
  const write = vi.spyOn(storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));
  expect(await carryOut('member', ANSWERS, NOTHING_ADDED, services)).toEqual({
    added: { memberId: family().members[1].id, courseMemberId: null },
    isSaved: false,
  });
  write.mockRejectedValueOnce(new Error('disk full'));
  await passAll(ANSWERS);
  expect(family().members).toHaveLength(2);
  expect(family().medications).toHaveLength(1);
  expect((await saved()).snapshot).toEqual(family());
});

it('goes on without the permission', async () => {
  const { services } = await begin();
  vi.spyOn(services.notifications, 'requestPermissions').mockRejectedValue(new Error('no dialog'));
  const outcome = await carryOut('notifications', ANSWERS, NOTHING_ADDED, services);
  expect(outcome).toEqual({ added: NOTHING_ADDED, isSaved: true });
});
