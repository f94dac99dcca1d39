import { Pressable, StyleSheet, Text, TextInput, useWindowDimensions, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { type DoseRule, numberText, readFigure } from '@/domain/intakes/typedFigures';
import { PressArea } from '../controls/PressArea';
import { useFigureFault } from '../forms/useFigureFault';
import { lowerDose, raiseDose } from './doseSteps';

const SAME_DOSE = 0.001;
const LEAST_FIELD_WIDTH = 52;
const DIGIT_WIDTH = 12;
const PRESET_REACH = { top: 5, bottom: 5 };

interface DoseSelectorProps {
  value: number;
  /**
   * What stands in the field; null when the dose was not typed. While the rule does not take it, `value` is the last
   * dose that it took, which nobody must go on with.
   */
  typed: string | null;
  /** The unit's label. */
  unit: string;
  step?: number;
  rule: DoseRule;
  /** What to do about a dose that the rule does not take. */
  advice?: string | null;
  /** Offered as they are, also outside the range. */
  presets?: readonly number[];
  onChange: (value: number, typed: string | null) => void;
}

/** Chooses a dose by steps, by typing or by one press. */
export function DoseSelector({
  value,
  typed,
  unit,
  step = 0.5,
  rule,
  advice,
  presets = [],
  onChange,
}: DoseSelectorProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const { fontScale } = useWindowDimensions();
  const range = { step, min: rule.min, max: rule.max };
  const text = typed ?? numberText(value, locale);
  const isRefused = typed !== null && readFigure(typed, rule) === null;
  const { fault, focused, focusHandlers } = useFigureFault({
    value: typed ?? '',
    rule,
    advice,
    optional: typed === null,
  });
  return (
    <View style={{ gap: spacing.sm }}>
      <View
        style={[
          styles.stepper,
          {
            padding: spacing.xs,
            borderRadius: radius.md,
            backgroundColor: colors.surfaceLow,
            borderColor: fault ? colors.error : colors.outlineVariant,
          },
        ]}
      >
        <StepButton
          sign="−"
          label={t('doseSelector.decrease')}
          onPress={() => onChange(lowerDose(value, range), null)}
        />
        <View style={styles.amount}>
          <TextInput
            {...focusHandlers}
            value={text}
            onChangeText={(changed) => onChange(readFigure(changed, rule) ?? value, changed)}
            selectTextOnFocus
            inputMode="decimal"
            aria-label={t('doseSelector.amount', { unit })}
            aria-invalid={fault !== null}
            style={[
              typography.titleLg,
              typography.tabular,
              styles.field,
              // A browser's field does not grow with its text.
              { width: Math.max(LEAST_FIELD_WIDTH, (text.length + 1) * DIGIT_WIDTH * fontScale) },
              {
                color: colors.onSurface,
                borderBottomColor: focused ? colors.glass.focusRing : 'transparent',
              },
              noBrowserRing,
            ]}
          />
          <Text style={[typography.titleMd, styles.unit, { color: colors.onSurfaceVariant }]}>{unit}</Text>
        </View>
        <StepButton
          sign="+"
          label={t('doseSelector.increase')}
          onPress={() => onChange(raiseDose(value, range), null)}
        />
      </View>
      {fault && (
        <Text role="alert" style={[typography.labelMd, styles.fault, { color: colors.error }]}>
          {fault}
        </Text>
      )}
      {presets.length > 0 && (
        <View style={styles.presets}>
          {presets.map((preset) => (
            <PresetChip
              key={preset}
              label={`${numberText(preset, locale)} ${unit}`}
              selected={!isRefused && Math.abs(value - preset) < SAME_DOSE}
              onPress={() => onChange(preset, null)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

function StepButton({ sign, label, onPress }: { sign: string; label: string; onPress: () => void }) {
  const { colors, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.step,
        { borderRadius: radius.sm, backgroundColor: colors.surfaceLowest },
        pressed && { opacity: opacity.subtle },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <Text allowFontScaling={false} style={[typography.titleLg, { color: colors.primary }]}>
        {sign}
      </Text>
    </Pressable>
  );
}

function PresetChip({ label, selected, onPress }: { label: string; selected: boolean; onPress: () => void }) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea
      accessibilityState={{ selected }}
      aria-pressed={selected}
      reach={PRESET_REACH}
      onPress={onPress}
      style={[
        styles.preset,
        { borderRadius: radius.full },
        selected
          ? { backgroundColor: colors.secondaryContainer, borderColor: colors.secondaryContainer }
          : { backgroundColor: colors.surfaceLow, borderColor: colors.outlineVariant },
      ]}
    >
      <Text
        style={[
          typography.labelMd,
          typography.tabular,
          { color: selected ? colors.onSecondaryContainer : colors.onSurfaceVariant },
        ]}
      >
        {label}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  // On a zoomed page the amount would cover the buttons.
  stepper: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', borderWidth: 1 },
  amount: {
    flex: 1,
    minWidth: LEAST_FIELD_WIDTH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  field: {
    flexShrink: 1,
    minWidth: LEAST_FIELD_WIDTH,
    minHeight: 44,
    paddingHorizontal: 0,
    paddingVertical: 0,
    textAlign: 'center',
    borderBottomWidth: 2,
  },
  unit: { flexShrink: 1 },
  fault: { textAlign: 'center' },
  step: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  presets: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  preset: {
    minHeight: 34,
    paddingHorizontal: 12,
    borderWidth: 1,
    justifyContent: 'center',
    maxWidth: '100%',
  },
});
