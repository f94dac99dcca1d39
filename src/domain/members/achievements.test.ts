import { expect, it, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import {
  ACHIEVEMENT_DEFINITIONS,
  countUnlockedAchievementsForUser,
  getAchievementBadgeLabel,
  getAchievementUnlockedAt,
  getLocalizedAchievement,
  getLocalizedAchievementDefinitions,
  isAchievementUnlockedForUser,
  mergeAchievementUnlockMaps,
  recordAchievementUnlock,
} from './achievements';

const EARLIER = '2025-05-01T08:00:00.000Z';
const LATER = '2025-05-02T08:00:00.000Z';

it('speaks the current language, also through definitions handed out before', () => {
  syncI18nLocale('en');
  const [cabinet] = ACHIEVEMENT_DEFINITIONS;
  const [english] = getLocalizedAchievementDefinitions('EN');
  expect(cabinet?.title).toBe('Medicine cabinet ready');
  syncI18nLocale('ru');
  expect(cabinet?.title).toBe(cabinet?.titleRu);
  expect(cabinet?.titleRu).not.toBe(cabinet?.titleEn);
  expect(english?.title).toBe('Medicine cabinet ready');
  expect(getLocalizedAchievement('first_report_prepared', 'en').title).toBe('First report prepared');
  expect(getAchievementBadgeLabel('milestoneUnlocked', 'en')).toBe('Care milestone unlocked');
});

it('unlocks an achievement once for each account', () => {
  const first = recordAchievementUnlock(undefined, ' ', 'cabinet_assembled', EARLIER);
  expect(first).toEqual({
    nextMap: { 'local::cabinet_assembled': EARLIER },
    newlyUnlocked: true,
    key: 'local::cabinet_assembled',
  });
  const again = recordAchievementUnlock(first.nextMap, 'local', 'cabinet_assembled', LATER);
  expect(again.newlyUnlocked).toBe(false);
  expect(again.nextMap).toBe(first.nextMap);

  const signedIn = recordAchievementUnlock(first.nextMap, 'u1', 'cabinet_assembled').nextMap;
  expect(getAchievementUnlockedAt(signedIn, 'u1', 'cabinet_assembled')).toMatch(/^\d{4}-\d\d-\d\dT.*Z$/);
  expect(countUnlockedAchievementsForUser(signedIn, 'u1')).toBe(1);
  expect(isAchievementUnlockedForUser(signedIn, 'u2', 'cabinet_assembled')).toBe(false);
});

test.each([
  [{ a: LATER }, { a: EARLIER }, { a: EARLIER }],
  [{ a: EARLIER }, { a: LATER }, { a: EARLIER }],
  [{ a: EARLIER }, { a: '' }, { a: EARLIER }],
  [{ a: '' }, { a: LATER, b: EARLIER }, { a: LATER, b: EARLIER }],
  [undefined, { a: LATER }, { a: LATER }],
  [{ a: LATER }, null, { a: LATER }],
])('merging %o with %o keeps the first times', (ours, theirs, merged) => {
  expect(mergeAchievementUnlockMaps(ours, theirs)).toEqual(merged);
});

it('counts only achievements of the catalogue that have a time', () => {
  const unlocks = { 'u1::cabinet_assembled': '', 'u1::from_a_newer_version': EARLIER };
  expect(countUnlockedAchievementsForUser(unlocks, 'u1')).toBe(0);
});
