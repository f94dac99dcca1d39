import { Text } from 'react-native';
import { formatShortDateLocalized } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';

export interface LengthCardProps {
  startDateIso: string;
  /** Null without an end. */
  effectiveDurationDays: number | null;
  calculatedEndDateIso: string | null;
  estimatedCourseUnits: number | null;
  /** In which the estimate and the cabinet count. */
  stockUnit: DosageUnit;
  linkedCabinet: CabinetMedicine | undefined;
}

/** From when to when, and how much of the medicine that takes. */
export function LengthCard({
  startDateIso,
  effectiveDurationDays,
  calculatedEndDateIso,
  estimatedCourseUnits,
  stockUnit,
  linkedCabinet,
}: LengthCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const start = formatShortDateLocalized(startDateIso, locale);
  const unit = getUnitLabel(stockUnit, locale);
  const estimate = () => {
    if (estimatedCourseUnits === null) return null;
    const units = formatNumberLocalized(estimatedCourseUnits, 1, locale);
    if (!linkedCabinet) return t('wizard.duration.estimatedOnly', { units, unit });
    const remaining = formatNumberLocalized(getEffectiveCabinetRemaining(linkedCabinet), 1, locale);
    return t('wizard.duration.estimatedWithCabinet', { units, unit, remaining, cabinetUnit: unit });
  };
  const estimateText = estimate();
  return (
    <Card tone="low" style={{ gap: spacing.xs }}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>
        {effectiveDurationDays === null
          ? t('wizard.duration.summaryOngoing', { start })
          : t('wizard.duration.summaryRange', {
              days: effectiveDurationDays,
              start,
              end: formatShortDateLocalized(calculatedEndDateIso ?? startDateIso, locale),
            })}
      </Text>
      {estimateText && (
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{estimateText}</Text>
      )}
    </Card>
  );
}
