import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { Badge } from '../controls/Badge';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { ProgressBar } from '../controls/ProgressBar';
import { MedicationFormTile } from '../intake/MedicationFormTile';
import { Card } from '../layout/Card';

interface MedicationCardProps {
  name: string;
  subtitle?: string;
  form: string;
  remainingLabel: string;
  /** A fraction. */
  progress: number;
  forecastLabel?: string;
  expiryLabel?: string;
  warningTone?: 'error' | 'warning';
  storageFridge?: boolean;
  batchCount?: number;
  onPress?: () => void;
}

/** A medicine of the cabinet with what is left of it. */
export function MedicationCard({
  name,
  subtitle,
  form,
  remainingLabel,
  progress,
  forecastLabel,
  expiryLabel,
  warningTone,
  storageFridge = false,
  batchCount = 1,
  onPress,
}: MedicationCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      onPress={() => onPress?.()}
      style={[{ borderRadius: radius.lg }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      <Card style={styles.card}>
        <View style={[styles.row, { gap: spacing.md }]}>
          <MedicationFormTile form={form} size={42} iconSize={22} />
          <View style={styles.texts}>
            <Text style={[typography.titleMd, { color: colors.onSurface }]}>{name}</Text>
            <Text style={[typography.bodyMd, quiet]}>{subtitle || remainingLabel}</Text>
          </View>
          {storageFridge && <DecorativeIcon name="sys-fridge" size={20} color={colors.info} />}
        </View>
        <View style={{ gap: spacing.xs }}>
          <View style={[styles.stock, { gap: spacing.sm }]}>
            <Text style={[typography.labelMd, typography.tabular, { color: colors.onSurface }]}>
              {remainingLabel}
            </Text>
            {forecastLabel ? <Text style={[typography.labelMd, quiet]}>{forecastLabel}</Text> : null}
          </View>
          <ProgressBar label={remainingLabel} progress={progress} tone={warningTone} />
        </View>
        {(expiryLabel || batchCount > 1) && (
          <View style={styles.badges}>
            {expiryLabel ? <Badge label={expiryLabel} tone={warningTone} /> : null}
            {batchCount > 1 && (
              <Badge label={t('medicationCard.batchesFefo', { count: batchCount })} tone="info" />
            )}
          </View>
        )}
      </Card>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  stock: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
});
