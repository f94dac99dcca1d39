import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useIsTight } from '@/components/photos/useIsTight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { ACHIEVEMENT_DEFINITIONS, countUnlockedAchievementsForUser } from '@/domain/members/achievements';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CardTexts } from '../CardTexts';
import { PressableCard } from '../PressableCard';

const ALL = ACHIEVEMENT_DEFINITIONS.length;

/** The ways to the intake history and the achievements. */
export function ProfileTiles({ accountKey }: { accountKey: string }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const isTight = useIsTight();
  const unlocks = useKalvioStore((state) => state.snapshot.achievementUnlocks);
  const unlocked = countUnlockedAchievementsForUser(unlocks, accountKey);
  return (
    <View style={[!isTight && styles.sideBySide, { gap: spacing.md }]}>
      <Tile icon="nav-history" onPress={() => openScreen('/history')}>
        <CardTexts title={t('main.historyTitle')} subtitle={t('main.historySubtitle')} />
      </Tile>
      <Tile icon="nav-achievements" onPress={() => openScreen('/profile/achievements')}>
        <CardTexts title={t('main.awardsTitle')}>
          <Text
            style={[
              typography.bodySm,
              typography.tabular,
              { color: unlocked === ALL ? colors.success : colors.primary },
            ]}
          >
            {t('main.awardsProgress', { unlocked, total: ALL })}
          </Text>
        </CardTexts>
      </Tile>
    </View>
  );
}

interface TileProps {
  icon: string;
  onPress: () => void;
  children: ReactNode;
}

function Tile({ icon, onPress, children }: TileProps) {
  const isTight = useIsTight();
  return (
    <PressableCard onPress={onPress} style={[styles.tile, !isTight && styles.halfOfRow]}>
      <DecorativeIcon name={icon} size={32} appearance="3d" />
      {children}
    </PressableCard>
  );
}

const styles = StyleSheet.create({
  sideBySide: { flexDirection: 'row' },
  tile: { minHeight: 68 },
  halfOfRow: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 },
});
