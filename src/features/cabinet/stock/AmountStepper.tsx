import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { noBrowserRing } from '@/design/useFocusRing';
import { formatAmount } from '../cabinetText';
import { type StockFigures, steppedAmount } from './stockEdit';

interface AmountStepperProps {
  text: string;
  figures: StockFigures;
  unit: string;
  onChange: (text: string) => void;
}

/** The counted amount, typed or reached by steps. */
export function AmountStepper({ text, figures, unit, onChange }: AmountStepperProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const [focused, setFocused] = useState(false);
  const { current, step, bigStep } = figures;
  const button = (by: number) => (
    <StepButton by={by} onPress={() => onChange(steppedAmount(text, current, by))} />
  );
  return (
    <View style={[styles.row, { gap: spacing.xs }]}>
      {bigStep && button(-bigStep)}
      {button(-step)}
      <View
        style={[
          styles.field,
          {
            minHeight: componentSizes.inputMin,
            paddingHorizontal: spacing.sm,
            borderRadius: radius.md,
            backgroundColor: colors.glass.cardFill,
            borderColor: focused ? colors.glass.focusRing : colors.outlineVariant,
          },
        ]}
      >
        <TextInput
          aria-label={`${t('detail.remainingLabel')}, ${unit}`}
          value={text}
          onChangeText={onChange}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          selectTextOnFocus
          inputMode="decimal"
          testID="stock-amount"
          style={[
            typography.titleLg,
            typography.tabular,
            styles.input,
            noBrowserRing,
            { color: colors.onSurface },
          ]}
        />
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{unit}</Text>
      </View>
      {button(step)}
      {bigStep && button(bigStep)}
    </View>
  );
}

function StepButton({ by, onPress }: { by: number; onPress: () => void }) {
  const { colors, componentSizes, radius, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const step = formatAmount(Math.abs(by), locale);
  return (
    <PressArea
      repeatable
      aria-label={t(by < 0 ? 'stockAdjust.decreaseByA11y' : 'stockAdjust.increaseByA11y', { step })}
      onPress={onPress}
      style={[
        styles.step,
        {
          minWidth: componentSizes.touchMin,
          minHeight: componentSizes.touchMin,
          borderRadius: radius.md,
          backgroundColor: colors.primarySoft,
        },
      ]}
    >
      <Text style={[typography.titleMd, typography.tabular, { color: colors.primary }]}>
        {`${by < 0 ? '−' : '+'}${step}`}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  field: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 4, borderWidth: 1 },
  // A browser's input has a width of its own, which would push the row open.
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    textAlign: 'center',
    paddingVertical: 0,
    paddingHorizontal: 0,
  },
  step: { alignItems: 'center', justifyContent: 'center' },
});
