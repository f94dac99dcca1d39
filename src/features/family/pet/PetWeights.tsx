import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { formatShortDateLocalized } from '@/core/dates';
import { formatDecimalLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, useTheme } from '@/design';
import type { WeightRecord } from '@/domain/records/care';
import { openScreen } from '@/shell/navigation/openScreen';
import { SectionTitle } from './SectionTitle';

const SHOWN_WEIGHTS = 3;

interface PetWeightsProps {
  petId: string;
  /** The newest last. */
  weights: readonly WeightRecord[];
}

/** The latest weights; everything here leads to the chart. */
export function PetWeights({ petId, weights }: PetWeightsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const openChart = () => openScreen({ pathname: '/family/pet/[id]/weight', params: { id: petId } });
  const latest = weights.at(-1);
  return (
    <Card testID="pet-weights" style={{ gap: spacing.sm }}>
      <SectionTitle
        title={t('pet.weightHistoryTitle')}
        actionLabel={t('pet.addWeighInCta')}
        onAction={openChart}
      />
      {latest ? (
        <View style={[styles.tiles, { gap: spacing.sm }]}>
          {weights.slice(-SHOWN_WEIGHTS).map((weight) => (
            <WeightTile key={weight.id} weight={weight} isLatest={weight === latest} onPress={openChart} />
          ))}
        </View>
      ) : (
        <Button
          fullWidth
          variant="tonal"
          icon="sys-weight"
          label={t('pet.openWeightChartBtn')}
          onPress={openChart}
        />
      )}
    </Card>
  );
}

interface WeightTileProps {
  weight: WeightRecord;
  isLatest: boolean;
  onPress: () => void;
}

function WeightTile({ weight, isLatest, onPress }: WeightTileProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  return (
    <PressArea
      onPress={onPress}
      style={[
        styles.tile,
        {
          padding: spacing.md,
          borderRadius: radius.md,
          backgroundColor: isLatest ? colors.primaryContainer : colors.glass.cardSubtleFill,
          borderColor: isLatest ? colors.primary : colors.glass.rimBorder,
        },
      ]}
    >
      <Text
        style={[
          typography.labelMd,
          { color: isLatest ? colors.onPrimaryContainer : colors.onSurfaceVariant },
        ]}
      >
        {formatShortDateLocalized(weight.dateIso, locale)}
      </Text>
      <Text
        style={[
          typography.titleSm,
          typography.tabular,
          { color: isLatest ? colors.onPrimaryContainer : colors.onSurface },
        ]}
      >
        {t('weight.kgValue', { value: formatDecimalLocalized(weight.weightKg, 2, locale) })}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row' },
  tile: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2, borderWidth: 1 },
});
