import {
  ACHIEVEMENT_DEFINITIONS,
  type AchievementId,
  mergeAchievementUnlockMaps,
  recordAchievementUnlock,
} from '@/domain/members/achievements';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { settled } from '../inBackground';
import type { StoreContext } from '../storeContext';
import { ACHIEVEMENTS_PREF_KEY, accountKeyFor, loadLocalAchievementsMap, mutationOf } from '../storeHelpers';
import type { SharingActions } from '../storeState';

/** What has been achieved is kept with the family and, for every account used on it, on the device. */
export function createAchievementActions({
  get,
  set,
  secureStorage,
  persistAndQueue,
  currentSessionEpoch,
}: StoreContext): Pick<SharingActions, 'unlockAchievement' | 'reconcileDerivedAchievements'> {
  return {
    async unlockAchievement(achievementId, { silent = false } = {}) {
      const achievement = ACHIEVEMENT_DEFINITIONS.find(({ id }) => id === achievementId);
      const epoch = currentSessionEpoch();
      const isOver = () => epoch !== currentSessionEpoch() || get().authMode === 'unauthenticated';
      if (!achievement || isOver()) return false;

      const accountKey = accountKeyFor(get());
      const onDevice = await loadLocalAchievementsMap(secureStorage);
      if (isOver()) return false;

      const { snapshot } = get();
      const known = mergeAchievementUnlockMaps(snapshot.achievementUnlocks, onDevice);
      const { nextMap, newlyUnlocked } = recordAchievementUnlock(known, accountKey, achievement.id);
      if (!newlyUnlocked) {
        // Not worth a save of its own.
        const isNews = Object.keys(known).length > Object.keys(snapshot.achievementUnlocks ?? {}).length;
        if (isNews) set({ snapshot: { ...snapshot, achievementUnlocks: known } });
        return false;
      }

      await settled(() => secureStorage.savePreference(ACHIEVEMENTS_PREF_KEY, JSON.stringify(nextMap)));
      if (isOver()) return false;

      const current = get().snapshot;
      const achievementUnlocks = mergeAchievementUnlockMaps(current.achievementUnlocks, nextMap);
      const mutation = mutationOf('settings', `achievement_${achievementId}`, 'UNLOCK_ACHIEVEMENT', {
        userId: accountKey,
        achievementId,
      });
      const isCurrent = await persistAndQueue({ ...current, achievementUnlocks }, mutation);
      if (isCurrent && !silent) set({ recentUnlockedAchievement: achievementId });
      return isCurrent;
    },

    async reconcileDerivedAchievements() {
      const epoch = currentSessionEpoch();
      const { authMode, snapshot, unlockAchievement } = get();
      if (authMode === 'unauthenticated') return;
      for (const achievementId of derivedAchievements(snapshot)) {
        await settled(() => unlockAchievement(achievementId, { silent: true }));
        if (epoch !== currentSessionEpoch()) return;
      }
    },
  };
}

/** What the family's data alone show to be achieved. */
function derivedAchievements({ cabinetMedicines, members }: AppSnapshot): AchievementId[] {
  const hasMedicine = cabinetMedicines.some(({ isArchived }) => !isArchived);
  const withDevice = members.filter(({ hasOwnDevice, isArchived }) => hasOwnDevice && !isArchived);
  return [
    ...(hasMedicine ? (['cabinet_assembled'] as const) : []),
    ...(withDevice.length >= 2 ? (['family_access_configured'] as const) : []),
  ];
}
