import { Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { PauseStartMode } from '@/domain/records/enumerations';

/** Null: without end. */
const CYCLE_COUNTS = [null, 2, 3, 4, 6];

interface CycleStepProps {
  takeDays: string;
  pauseDays: string;
  repeatCount: number | null;
  pauseStartMode: PauseStartMode;
  onChangeTakeDays: (text: string) => void;
  onChangePauseDays: (text: string) => void;
  onSelectRepeatCount: (count: number | null) => void;
  onSelectPauseStartMode: (mode: PauseStartMode) => void;
}

export function CycleStep({
  takeDays,
  pauseDays,
  repeatCount,
  pauseStartMode,
  onChangeTakeDays,
  onChangePauseDays,
  onSelectRepeatCount,
  onSelectPauseStartMode,
}: CycleStepProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const pauseModes: { value: PauseStartMode; label: string }[] = [
    { value: 'FROM_PLANNED_CYCLE_END', label: t('wizard.cycle.fromPlanned') },
    { value: 'FROM_ACTUAL_INTAKE', label: t('wizard.cycle.fromActual') },
  ];
  return (
    <View style={{ gap: spacing.lg }}>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{t('wizard.cycle.intro')}</Text>
      <FieldPair>
        <FigureField
          label={t('wizard.cycle.takeDaysLabel')}
          value={takeDays}
          rule={FIGURE_RULES.days}
          onChangeText={onChangeTakeDays}
          testID="wizard-take-days"
        />
        <FigureField
          label={t('wizard.cycle.pauseDaysLabel')}
          value={pauseDays}
          rule={FIGURE_RULES.days}
          onChangeText={onChangePauseDays}
          testID="wizard-pause-days"
        />
      </FieldPair>
      <ChoiceChips
        caption={t('wizard.cycle.repeatCountLabel')}
        options={CYCLE_COUNTS.map((count) => ({
          value: count,
          label: count === null ? t('wizard.cycle.repeatForever') : t('wizard.cycle.cyclesCount', { count }),
        }))}
        isSelected={(count) => count === repeatCount}
        onSelect={onSelectRepeatCount}
      />
      <ChoiceChips
        caption={t('wizard.cycle.pauseStartModeLabel')}
        options={pauseModes}
        isSelected={(mode) => mode === pauseStartMode}
        onSelect={onSelectPauseStartMode}
      />
    </View>
  );
}
