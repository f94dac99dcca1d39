import { router } from 'expo-router';
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  AchievementMedallion,
  AmbientCanvas,
  Badge,
  Card,
  ProgressBar,
  ScreenHeader,
  useTheme,
} from '@/design';
import {
  countUnlockedAchievementsForUser,
  getAchievementUnlockedAt,
  getLocalizedAchievementDefinitions,
  isAchievementUnlockedForUser,
} from '@/domain/members/achievements';
import { safeGoBack } from '@/platform/navigation';
import { inBackground } from '@/store/inBackground';
import { accountKeyFor } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CardTexts } from './CardTexts';

const WIDEST_CONTENT = 740;
/** Keeps the last card clear of the feedback button. */
const SPACE_BELOW = 144;

/** What the user has set up for his family's care. */
export function AchievementsScreen() {
  const { reduceMotion, spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const accountKey = useKalvioStore(accountKeyFor);
  const unlocks = useKalvioStore((state) => state.snapshot.achievementUnlocks);
  const definitions = getLocalizedAchievementDefinitions(locale);
  const unlocked = countUnlockedAchievementsForUser(unlocks, accountKey);
  const total = definitions.length;
  const tone = unlocked === total ? 'success' : 'primary';

  useEffect(() => inBackground(() => useKalvioStore.getState().reconcileDerivedAchievements()), []);

  return (
    <AmbientCanvas style={styles.screen}>
      <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
        <ScreenHeader
          title={t('achievements.screenTitle')}
          subtitle={t('achievements.unlockedSubtitle', { unlocked, total })}
          onBack={() => safeGoBack(router, '/(tabs)/profile')}
        />
        <ScrollView
          contentContainerStyle={[
            styles.content,
            { gap: spacing.lg, padding: spacing.lg, paddingBottom: SPACE_BELOW },
          ]}
        >
          <Card tone="glass" style={{ gap: spacing.md }}>
            <View style={[styles.line, { gap: spacing.md }]}>
              <DecorativeIcon name="nav-achievements" size={44} appearance="3d" />
              <CardTexts title={t('achievements.heroTitle')} subtitle={t('achievements.heroSubtitle')} />
              <View>
                <Badge label={`${unlocked}/${total}`} tone={tone} />
              </View>
            </View>
            <ProgressBar
              label={t('achievements.heroTitle')}
              progress={total === 0 ? 0 : unlocked / total}
              tone={tone}
            />
          </Card>
          {definitions.map((definition) => (
            <AchievementMedallion
              key={definition.id}
              definition={definition}
              unlocked={isAchievementUnlockedForUser(unlocks, accountKey, definition.id)}
              unlockedAtIso={getAchievementUnlockedAt(unlocks, accountKey, definition.id)}
            />
          ))}
          <Card tone="low" style={[styles.line, { gap: spacing.md }]}>
            <DecorativeIcon name="sys-security" size={32} appearance="3d" />
            <CardTexts
              title={t('achievements.safePrincipleTitle')}
              subtitle={t('achievements.safePrincipleBody')}
            >
              {reduceMotion && (
                <View style={{ marginTop: spacing.sm }}>
                  <Badge icon="sys-reduce-motion" label={t('achievements.reduceMotionBadge')} />
                </View>
              )}
            </CardTexts>
          </Card>
        </ScrollView>
      </SafeAreaView>
    </AmbientCanvas>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { width: '100%', maxWidth: WIDEST_CONTENT, alignSelf: 'center' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
});
