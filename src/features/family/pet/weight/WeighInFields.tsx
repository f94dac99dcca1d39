import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FieldPair } from '@/components/forms/FieldPair';
import { localDateTimeToEpochMs } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Button, DatePickerField, TextInputField, useTheme } from '@/design';
import type { WeighInForm } from './useWeighIn';

interface WeighInFieldsProps {
  form: WeighInForm;
  weightPlaceholder?: string;
  noteLabel: string;
  notePlaceholder: string;
  /** The note has a line of its own. */
  wideNote?: boolean;
}

export function WeighInFields({
  form,
  weightPlaceholder,
  noteLabel,
  notePlaceholder,
  wideNote = false,
}: WeighInFieldsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const endOfToday = new Date(localDateTimeToEpochMs(useTodayIso(), '23:59'));
  const { weighIn, change } = form;
  const DateAndNote = wideNote ? Fragment : FieldPair;
  return (
    <>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <StepButton sign="−" name={t('weight.decreaseStepA11y')} onPress={() => form.step(-1)} />
        <TextInputField
          label={t('pet.fields.weightKgLabel')}
          placeholder={weightPlaceholder}
          value={weighIn.weight}
          onChangeText={form.changeWeight}
          error={weighIn.isWeightWrong ? t('weight.errors.invalidRange') : null}
          inputMode="decimal"
          containerStyle={styles.field}
          testID="weigh-in-weight"
        />
        <StepButton sign="+" name={t('weight.increaseStepA11y')} onPress={() => form.step(1)} />
      </View>
      <DateAndNote>
        <DatePickerField
          label={t('common.date')}
          value={weighIn.dateIso}
          onChange={(dateIso) => change({ dateIso })}
          maximumDate={endOfToday}
          testID="weigh-in-date"
        />
        <TextInputField
          label={noteLabel}
          placeholder={notePlaceholder}
          value={weighIn.note}
          onChangeText={(note) => change({ note })}
          testID="weigh-in-note"
        />
      </DateAndNote>
    </>
  );
}

function StepButton({ sign, name, onPress }: { sign: string; name: string; onPress: () => void }) {
  const { spacing, typography } = useTheme().theme;
  return (
    <View style={{ gap: spacing.xs }}>
      {/* As high as the field's label, so that the button stands beside the field itself. */}
      <Text aria-hidden style={typography.labelMd}>
        {' '}
      </Text>
      <Button repeatable variant="tonal" label={sign} accessibilityLabel={name} onPress={() => onPress()} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start' },
  field: { flex: 1, minWidth: 0 },
});
