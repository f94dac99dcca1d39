import { Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FigureField } from '@/components/forms/FigureField';
import { formatShortDateLocalized } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, DatePickerField, ToggleSwitch, useTheme } from '@/design';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import { DURATION_PRESETS, type DurationPreset } from '../wizardForm';

interface DurationStepProps {
  startDateIso: string;
  /** Null where the stages decide. */
  durationPreset: DurationPreset | null;
  customDurationDays: string;
  /** Null without an end. */
  effectiveDurationDays: number | null;
  calculatedEndDateIso: string | null;
  estimatedCourseUnits: number | null;
  /** In which the estimate and the cabinet count. */
  stockUnit: DosageUnit;
  linkedCabinet: CabinetMedicine | undefined;
  titrationSupported: boolean;
  titrationEnabled: boolean;
  onChangeStartDate: (dateIso: string) => void;
  onSelectDurationPreset: (preset: DurationPreset) => void;
  onChangeCustomDuration: (text: string) => void;
  onToggleTitration: (on: boolean) => void;
}

export function DurationStep(props: DurationStepProps) {
  const { startDateIso, durationPreset, customDurationDays, titrationSupported, titrationEnabled } = props;
  const { onChangeStartDate, onSelectDurationPreset, onChangeCustomDuration, onToggleTitration } = props;
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const labelOf = (preset: DurationPreset) =>
    preset === 'forever' || preset === 'custom'
      ? t(`wizard.duration.presets.${preset}`)
      : t('wizard.duration.daysCount', { count: Number(preset) });
  return (
    <View style={{ gap: spacing.lg }}>
      <DatePickerField
        label={t('wizard.duration.startDateLabel')}
        value={startDateIso}
        onChange={onChangeStartDate}
        testID="wizard-start-date"
      />
      <ChoiceChips
        caption={t('wizard.duration.title')}
        options={DURATION_PRESETS.map((preset) => ({ value: preset, label: labelOf(preset) }))}
        isSelected={(preset) => preset === durationPreset}
        onSelect={onSelectDurationPreset}
      />
      {durationPreset === 'custom' && (
        <FigureField
          label={t('wizard.duration.customDaysLabel')}
          placeholder={t('wizard.duration.customDaysPlaceholder')}
          value={customDurationDays}
          rule={FIGURE_RULES.days}
          onChangeText={onChangeCustomDuration}
          testID="wizard-custom-days"
        />
      )}
      {(durationPreset !== 'custom' || props.effectiveDurationDays !== null) && <LengthCard {...props} />}
      {titrationSupported && (
        <ToggleSwitch
          label={t('wizard.duration.titrationToggleLabel')}
          subtitle={t('wizard.duration.titrationToggleSubtitle')}
          value={titrationEnabled}
          onValueChange={onToggleTitration}
          testID="wizard-titration-switch"
        />
      )}
    </View>
  );
}

/** From when to when, and how much of the medicine that takes. */
function LengthCard({
  startDateIso,
  effectiveDurationDays,
  calculatedEndDateIso,
  estimatedCourseUnits,
  stockUnit,
  linkedCabinet,
}: DurationStepProps) {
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
