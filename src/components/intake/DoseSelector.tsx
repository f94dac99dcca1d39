import { useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, useWindowDimensions, View } from 'react-native';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { PressArea } from '../controls/PressArea';
import { isHopelessDose, lowerDose, raiseDose, readTypedDose } from './doseSteps';

const SAME_DOSE = 0.001;
const LEAST_FIELD_WIDTH = 52;
const DIGIT_WIDTH = 12;
const PRESET_REACH = { top: 5, bottom: 5 };

interface DoseSelectorProps {
  value: number;
  /** The unit's label. */
  unit: string;
  step?: number;
  min?: number;
  max?: number;
  /** Offered as they are, also outside the range. */
  presets?: readonly number[];
  onChange: (value: number) => void;
}

/** Chooses a dose by steps, by typing or by one press. */
export function DoseSelector({
  value,
  unit,
  step = 0.5,
  min = 0.25,
  max = 10000,
  presets = [],
  onChange,
}: DoseSelectorProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const range = { step, min, max };
  const [refusedAt, setRefusedAt] = useState<string | null>(null);
  const present = `${value} ${unit}`;
  return (
    <View style={{ gap: spacing.sm }}>
      <View
        style={[
          styles.stepper,
          {
            padding: spacing.xs,
            borderRadius: radius.md,
            backgroundColor: colors.surfaceLow,
            borderColor: colors.outlineVariant,
          },
        ]}
      >
        <StepButton
          sign="−"
          label={t('doseSelector.decrease')}
          onPress={() => onChange(lowerDose(value, range))}
        />
        <View style={styles.amount}>
          <DoseField
            value={value}
            label={t('doseSelector.amount', { unit })}
            read={(text) => readTypedDose(text, range)}
            onChange={onChange}
            isHopeless={(text) => isHopelessDose(text, range)}
            onRefuse={(refused) => setRefusedAt(refused ? present : null)}
          />
          <Text style={[typography.titleMd, styles.unit, { color: colors.onSurfaceVariant }]}>{unit}</Text>
        </View>
        <StepButton
          sign="+"
          label={t('doseSelector.increase')}
          onPress={() => onChange(raiseDose(value, range))}
        />
      </View>
      {refusedAt === present && (
        // Without a word, whoever types 0.25 mg and goes on would take the 100 mg that stood there.
        <Text role="alert" style={[typography.labelMd, styles.range, { color: colors.error }]}>
          {`${formatNumberLocalized(min, 3, locale)}–${formatNumberLocalized(max, 3, locale)} ${unit}`}
        </Text>
      )}
      {presets.length > 0 && (
        <View style={styles.presets}>
          {presets.map((preset) => (
            <PresetChip
              key={preset}
              label={`${formatNumberLocalized(preset, 3, locale)} ${unit}`}
              selected={Math.abs(value - preset) < SAME_DOSE}
              onPress={() => onChange(preset)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

interface DoseFieldProps {
  value: number;
  label: string;
  read: (text: string) => number | null;
  onChange: (value: number) => void;
  isHopeless: (text: string) => boolean;
  /** Tells whether what was typed is no possible dose, so that the dose stays what it was. */
  onRefuse: (refused: boolean) => void;
}

/** Keeps what is being typed, "0," or "1,50", until the field is left or the value becomes another than that. */
function DoseField({ value, label, read, onChange, isHopeless, onRefuse }: DoseFieldProps) {
  const { colors, typography } = useTheme().theme;
  const { fontScale } = useWindowDimensions();
  const [text, setText] = useState(String(value));
  const [shownValue, setShownValue] = useState(value);
  const [focused, setFocused] = useState(false);
  // The dose of a damaged course is no number, and never equals itself.
  if (!Object.is(value, shownValue)) {
    setShownValue(value);
    if (read(text) !== value) setText(String(value));
  }
  return (
    <TextInput
      value={text}
      onChangeText={(typed) => {
        setText(typed);
        const dose = read(typed);
        if (dose !== null) onChange(dose);
        onRefuse(isHopeless(typed));
      }}
      onFocus={() => setFocused(true)}
      onBlur={() => {
        setFocused(false);
        onRefuse(text.trim() !== '' && text !== String(value) && read(text) === null);
        setText(String(value));
      }}
      selectTextOnFocus
      inputMode="decimal"
      aria-label={label}
      style={[
        typography.titleLg,
        typography.tabular,
        styles.field,
        // A browser's field does not grow with its text.
        { width: Math.max(LEAST_FIELD_WIDTH, (text.length + 1) * DIGIT_WIDTH * fontScale) },
        { color: colors.onSurface, borderBottomColor: focused ? colors.glass.focusRing : 'transparent' },
        noBrowserRing,
      ]}
    />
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
  stepper: { flexDirection: 'row', alignItems: 'center', borderWidth: 1 },
  amount: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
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
  range: { textAlign: 'center' },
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
