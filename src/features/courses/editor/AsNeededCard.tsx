import { StyleSheet, View } from 'react-native';
import { CardTitle } from '@/components/layout/CardTitle';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, TextInputField, useTheme } from '@/design';
import type { AdvancedEdit } from './advancedEdit';

interface AsNeededCardProps {
  edit: AdvancedEdit;
  onChange: (changes: Partial<AdvancedEdit>) => void;
}

export function AsNeededCard({ edit, onChange }: AsNeededCardProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <Card style={{ gap: spacing.md }}>
      <CardTitle>{t('courseAdvanced.prn.title')}</CardTitle>
      <View style={[styles.beside, { gap: spacing.sm }]}>
        <TextInputField
          label={t('courseAdvanced.prn.minIntervalLabel')}
          inputMode="decimal"
          value={edit.minIntervalText}
          onChangeText={(minIntervalText) => onChange({ minIntervalText })}
          containerStyle={styles.half}
        />
        <TextInputField
          label={t('courseAdvanced.prn.maxPerDayLabel')}
          inputMode="numeric"
          value={edit.maxPerDayText}
          onChangeText={(maxPerDayText) => onChange({ maxPerDayText })}
          containerStyle={styles.half}
        />
      </View>
      <TextInputField
        multiline
        label={t('courseAdvanced.prn.triggerLabel')}
        value={edit.conditionNote}
        onChangeText={(conditionNote) => onChange({ conditionNote })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  beside: { flexDirection: 'row', alignItems: 'flex-end' },
  half: { flex: 1, minWidth: 0 },
});
