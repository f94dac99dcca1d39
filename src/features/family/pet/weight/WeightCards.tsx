import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { formatDecimalLocalized, formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Badge, Card, PetPortraitAvatar, resolveMemberAvatarSource, SegmentedTabs, useTheme } from '@/design';
import type { WeightRecord } from '@/domain/records/care';
import type { FamilyMember } from '@/domain/records/member';
import { weightChange } from '../petRecords';
import type { Targets } from './chartShape';
import { shownWeights } from './shownWeights';
import { WeightChart } from './WeightChart';

const PORTRAIT_SIZE = 56;

interface WeightsProps {
  /** The newest last. */
  weights: readonly WeightRecord[];
  targets: Targets;
}

/** What the pet weighs, and whether that is as it should be. */
export function WeightSummary({ pet, weights, targets }: WeightsProps & { pet: FamilyMember }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const weightKg = weights.at(-1)?.weightKg;
  const { min, max } = targets;
  const hasTargets = min !== undefined && max !== undefined;
  return (
    <Card tone="glass" testID="weight-summary" style={[styles.line, { gap: spacing.md }]}>
      <PetPortraitAvatar
        name={pet.name}
        source={resolveMemberAvatarSource(pet)}
        hasUserPhoto={Boolean(pet.avatarBase64)}
        size={PORTRAIT_SIZE}
      />
      <View style={styles.texts}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('pet.currentWeightLabel')}
        </Text>
        <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm }]}>
          <Text style={[typography.headlineMd, typography.tabular, { color: colors.onSurface }]}>
            {weightKg === undefined
              ? '—'
              : t('weight.kgValue', { value: formatDecimalLocalized(weightKg, 2, locale) })}
          </Text>
          {hasTargets &&
            weightKg !== undefined &&
            (min <= weightKg && weightKg <= max ? (
              <Badge tone="success" icon="status-taken" label={t('weight.inRangeBadge')} />
            ) : (
              <Badge tone="warning" icon="status-attention" label={t('weight.outOfRangeBadge')} />
            ))}
        </View>
        {hasTargets && (
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('weight.clinicTargetRange', {
              min: formatNumberLocalized(min, 2, locale),
              max: formatNumberLocalized(max, 2, locale),
            })}
          </Text>
        )}
      </View>
    </Card>
  );
}

const PERIODS = ['3', '6', '12'] as const;

export function WeightTrend({ weights, targets }: WeightsProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const today = useTodayIso();
  const [period, setPeriod] = useState<(typeof PERIODS)[number]>('6');
  return (
    <Card testID="weight-trend" style={{ gap: spacing.md }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('weight.dynamicsTitle')}
      </Text>
      <SegmentedTabs
        items={PERIODS.map((key) => ({
          key,
          label: key === '12' ? t('weight.periodOneYear') : t('weight.periodMonths', { count: Number(key) }),
        }))}
        activeKey={period}
        onSelect={setPeriod}
      />
      <WeightChart weights={shownWeights(weights, Number(period), today)} targets={targets} />
      <LatestWeight weight={weights.at(-1)} />
    </Card>
  );
}

function LatestWeight({ weight }: { weight: WeightRecord | undefined }) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const text = () => {
    if (!weight) return t('weight.emptyChartHint');
    const values = {
      date: formatFullDateLocalized(weight.dateIso, locale),
      weight: formatDecimalLocalized(weight.weightKg, 2, locale),
    };
    return weight.note
      ? t('weight.lastMeasurementWithNote', { ...values, note: weight.note })
      : t('weight.lastMeasurement', values);
  };
  return <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{text()}</Text>;
}

/** Every weight ever taken, the newest first. */
export function WeightLog({ weights }: Pick<WeightsProps, 'weights'>) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const rows = weights.map((weight, index) => {
    const change = weightChange(weight, weights[index - 1], locale);
    return { weight, change: change ? t('weight.kgValue', { value: change }) : t('weight.baselineBadge') };
  });
  return (
    <View testID="weight-log" style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('weight.chronologyTitle')}
      </Text>
      {rows.reverse().map(({ weight: { id, weightKg, dateIso, note }, change }) => (
        <Card key={id} style={[styles.line, { gap: spacing.md, paddingVertical: spacing.md }]}>
          <View style={styles.texts}>
            <Text style={[typography.titleMd, typography.tabular, { color: colors.onSurface }]}>
              {t('weight.kgValue', { value: formatDecimalLocalized(weightKg, 2, locale) })}
            </Text>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {`${formatFullDateLocalized(dateIso, locale)} · ${note || t('weight.noNote')}`}
            </Text>
          </View>
          <Badge label={change} />
        </Card>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap', justifyContent: 'space-between' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
