import { tCore } from '@/core/texts';
import type { AchievementUnlockMap } from '../records/snapshot';

/**
 * The milestones of care that are celebrated once for each account. The map of their unlock times holds
 * every account that used the family's data or the device, each under keys of its own.
 */

type Language = string | null | undefined;
type Unlocks = Readonly<AchievementUnlockMap> | null | undefined;
type AchievementText = 'title' | 'description' | 'unlockHint';

const CATALOG = [
  { id: 'cabinet_assembled', icon: 'ach-cabinet-assembled', accentHex: '#006A6A' },
  { id: 'family_access_configured', icon: 'ach-family-access', accentHex: '#4559A7' },
  { id: 'first_report_prepared', icon: 'ach-first-report', accentHex: '#2D865A' },
] as const;

export type AchievementId = (typeof CATALOG)[number]['id'];
export type AchievementBadge = 'unlocked' | 'locked' | 'milestoneUnlocked';

/** Its texts are looked up at each read, so that a definition never speaks yesterday's language. */
export interface AchievementDefinition {
  readonly id: AchievementId;
  readonly icon: (typeof CATALOG)[number]['icon'];
  readonly accentHex: string;
  readonly title: string;
  readonly description: string;
  readonly unlockHint: string;
  readonly titleRu: string;
  readonly titleEn: string;
  readonly descriptionRu: string;
  readonly descriptionEn: string;
  readonly unlockHintRu: string;
  readonly unlockHintEn: string;
}

export interface AchievementUnlock {
  /** The map that was given, when the achievement was unlocked before. */
  nextMap: AchievementUnlockMap;
  newlyUnlocked: boolean;
  key: string;
}

/** In the order in which they are shown. */
export const ACHIEVEMENT_DEFINITIONS: readonly AchievementDefinition[] = getLocalizedAchievementDefinitions();
export const ACHIEVEMENT_CATALOG = ACHIEVEMENT_DEFINITIONS;

/** The achievements in one language, or in whatever language is current when no language is given. */
export function getLocalizedAchievementDefinitions(language?: Language): AchievementDefinition[] {
  return CATALOG.map((achievement) => ({
    ...achievement,
    get title() {
      return achievementText(achievement.id, 'title', language);
    },
    get description() {
      return achievementText(achievement.id, 'description', language);
    },
    get unlockHint() {
      return achievementText(achievement.id, 'unlockHint', language);
    },
    get titleRu() {
      return achievementText(achievement.id, 'title', 'ru');
    },
    get titleEn() {
      return achievementText(achievement.id, 'title', 'en');
    },
    get descriptionRu() {
      return achievementText(achievement.id, 'description', 'ru');
    },
    get descriptionEn() {
      return achievementText(achievement.id, 'description', 'en');
    },
    get unlockHintRu() {
      return achievementText(achievement.id, 'unlockHint', 'ru');
    },
    get unlockHintEn() {
      return achievementText(achievement.id, 'unlockHint', 'en');
    },
  }));
}

export function getLocalizedAchievement(
  id: AchievementId,
  language?: Language,
): Record<AchievementText, string> {
  return {
    title: achievementText(id, 'title', language),
    description: achievementText(id, 'description', language),
    unlockHint: achievementText(id, 'unlockHint', language),
  };
}

export function getAchievementBadgeLabel(badge: AchievementBadge, language?: Language): string {
  return tCore(`achievements.badges.${badge}`, { ns: 'safety', lng: language ?? undefined });
}

/** A missing account is local use. */
export function makeAchievementUnlockKey(accountKey: string | null | undefined, id: AchievementId): string {
  return `${accountKey?.trim() || 'local'}::${id}`;
}

/** The first time stands for good. */
export function recordAchievementUnlock(
  unlocks: AchievementUnlockMap | null | undefined,
  accountKey: string | null | undefined,
  id: AchievementId,
  unlockedAt = new Date().toISOString(),
): AchievementUnlock {
  const key = makeAchievementUnlockKey(accountKey, id);
  if (unlocks?.[key]) return { nextMap: unlocks, newlyUnlocked: false, key };
  return { nextMap: { ...unlocks, [key]: unlockedAt }, newlyUnlocked: true, key };
}

/** Keeps the earliest time of each unlock. */
export function mergeAchievementUnlockMaps(ours: Unlocks, theirs: Unlocks): AchievementUnlockMap {
  const merged = { ...ours };
  for (const [key, time] of Object.entries(theirs ?? {})) {
    const known = merged[key];
    // ISO times of one form sort as text.
    if (time && (!known || time < known)) merged[key] = time;
  }
  return merged;
}

export function isAchievementUnlockedForUser(
  unlocks: Unlocks,
  accountKey: string | null | undefined,
  id: AchievementId,
): boolean {
  return getAchievementUnlockedAt(unlocks, accountKey, id) !== null;
}

export function getAchievementUnlockedAt(
  unlocks: Unlocks,
  accountKey: string | null | undefined,
  id: AchievementId,
): string | null {
  return unlocks?.[makeAchievementUnlockKey(accountKey, id)] || null;
}

export function countUnlockedAchievementsForUser(
  unlocks: Unlocks,
  accountKey: string | null | undefined,
): number {
  return CATALOG.filter(({ id }) => isAchievementUnlockedForUser(unlocks, accountKey, id)).length;
}

function achievementText(id: AchievementId, text: AchievementText, language: Language): string {
  return tCore(`achievements.items.${id}.${text}`, { ns: 'safety', lng: language ?? undefined });
}
