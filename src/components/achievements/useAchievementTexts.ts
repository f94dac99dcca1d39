import { useAppTranslation } from '@/core/useAppTranslation';
import type { AchievementDefinition } from '@/domain/members/achievements';

/** The texts of an achievement. One that the catalogues lack speaks for itself, in Russian or English. */
export function useAchievementTexts() {
  const { t, isRu } = useAppTranslation('ui');
  return (definition: AchievementDefinition) => ({
    title: t(`gamification.achievements.${definition.id}.title`, {
      defaultValue: isRu ? definition.titleRu : definition.titleEn,
    }),
    description: t(`gamification.achievements.${definition.id}.description`, {
      defaultValue: isRu ? definition.descriptionRu : definition.descriptionEn,
    }),
    unlockHint: t(`gamification.achievements.${definition.id}.unlockHint`, {
      defaultValue: isRu ? definition.unlockHintRu : definition.unlockHintEn,
    }),
  });
}
