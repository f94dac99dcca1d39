import { View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FigureField } from '@/components/forms/FigureField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { DatePickerField, ToggleSwitch, useTheme } from '@/design';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import { DURATION_PRESETS, type DurationPreset } from '../wizardForm';
import { LengthCard, type LengthCardProps } from './LengthCard';

interface DurationStepProps extends LengthCardProps {
  /** Null where the stages decide. */
  durationPreset: DurationPreset | null;
  customDurationDays: string;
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
