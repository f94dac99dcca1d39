import { Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, DoseSelector, TextInputField, TimePickerField, useTheme } from '@/design';
import { getUnitDoseConfig } from '@/domain/intakes/doseRules';
import type { DoseRule } from '@/domain/intakes/typedFigures';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import type { IntakeEntry } from './intakeEntry';

interface AdjustPanelProps {
  doseUnit: DosageUnit;
  rule: DoseRule;
  entry: IntakeEntry;
  onChange: (changes: Partial<IntakeEntry>) => void;
}

export function AdjustPanel({ doseUnit, rule, entry, onChange }: AdjustPanelProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const { step, presets } = getUnitDoseConfig(doseUnit);
  return (
    <Card style={{ gap: spacing.lg }}>
      <TimePickerField
        label={t('intakeDetail.actualTimeLabel')}
        // The picker starts at the intake's own time.
        placeholder={entry.otherTime}
        testID="intake-taken-time-btn"
        value={entry.takenAt}
        onChange={(takenAt) => onChange({ takenAt })}
      />
      <View style={{ gap: spacing.xs }}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('intakeDetail.actualDoseLabel')}
        </Text>
        <DoseSelector
          value={entry.dose}
          typed={entry.doseText}
          unit={getUnitLabel(doseUnit, locale)}
          step={step}
          rule={rule}
          presets={presets}
          onChange={(dose, doseText) => onChange({ dose, doseText })}
        />
      </View>
      <TextInputField
        label={t('intakeDetail.noteLabel')}
        placeholder={t('intakeDetail.notePlaceholder')}
        value={entry.note}
        onChangeText={(note) => onChange({ note })}
      />
    </Card>
  );
}
