import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { useIsTight } from '@/components/photos/useIsTight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';

/** The way to what the member has taken. */
export function QuickTiles({ memberId }: { memberId: string }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const isTight = useIsTight();
  const params = { memberId };
  return (
    <View style={[!isTight && styles.sideBySide, { gap: spacing.md }]}>
      <Tile
        icon="nav-history"
        title={t('memberDetail.quickTiles.historyTitle')}
        subtitle={t('memberDetail.quickTiles.historySubtitle')}
        onPress={() => openScreen({ pathname: '/history', params })}
      />
      <Tile
        icon="sys-report"
        title={t('common.doctorReport')}
        subtitle={t('memberDetail.quickTiles.doctorReportSubtitle')}
        onPress={() => openScreen({ pathname: '/report/doctor', params })}
      />
    </View>
  );
}

interface TileProps {
  icon: string;
  title: string;
  subtitle: string;
  onPress: () => void;
}

function Tile({ icon, title, subtitle, onPress }: TileProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const isTight = useIsTight();
  return (
    <PressArea onPress={onPress} style={[!isTight && styles.halfOfRow, { borderRadius: radius.lg }]}>
      <Card style={[styles.card, { gap: spacing.md, padding: spacing.md }]}>
        <DecorativeIcon name={icon} size={32} appearance="3d" />
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
        </View>
      </Card>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  sideBySide: { flexDirection: 'row' },
  halfOfRow: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 },
  card: { flexGrow: 1, flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
