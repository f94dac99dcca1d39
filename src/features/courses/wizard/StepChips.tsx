/*
 * Draws the wizard's steps as a sideways row of numbered chips and scrolls it whenever the current
 * step changes. A press reports the step's key and moves nothing by itself: the parent has to pass
 * a new current, which then recolours the chips and starts the scroll.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { type ScrollView, StyleSheet, Text } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import type { StepKey } from './wizardForm';
import type { WizardStep } from './wizardSteps';

/** About as wide as a chip: the row keeps one of them before the current one. */
const SCROLLED_PER_STEP = 96;

/** The row ends this far below its chips. */
const CHIP_REACH = { bottom: 8 };

interface StepChipsProps {
  steps: readonly WizardStep[];
  /**
   * Position in steps, counted from 0; the labels add 1.
   */
  current: number;
  onSelect: (key: StepKey) => void;
}

/** All steps in a row that follows the current one. */
export function StepChips({ steps, current, onSelect }: StepChipsProps) {
  const { reduceMotion, spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const row = useRef<ScrollView>(null);
  // The first two steps scroll to 0, as the maximum stops index 0 from giving -96. Index 4 gives
  // 96 * 3 = 288. Being an effect event, it reads the latest reduceMotion without making the
  // effect depend on it, so changing that setting does not scroll the row.
  const scrollTo = useEffectEvent((index: number) =>
    row.current?.scrollTo({ x: Math.max(0, SCROLLED_PER_STEP * (index - 1)), animated: !reduceMotion }),
  );
  // Also runs after the first render, so a wizard opened in the middle starts with its chip in
  // view. Between step changes the row stays where the user has scrolled it.
  useEffect(() => scrollTo(current), [current]);
  return (
    <SidewaysRow
      ref={row}
      testID="wizard-step-chips"
      contentContainerStyle={{ gap: spacing.sm, paddingHorizontal: spacing.lg, paddingBottom: spacing.sm }}
    >
      {steps.map((step, index) => (
        <StepChip
          key={step.key}
          label={`${index + 1}. ${t(`wizard.steps.${step.name}Short`)}`}
          isCurrent={index === current}
          onPress={() => onSelect(step.key)}
        />
      ))}
    </SidewaysRow>
  );
}

interface StepChipProps {
  label: string;
  isCurrent: boolean;
  onPress: () => void;
}

/**
 * The current chip is marked by colour and also by the selected state and aria-current, which tell
 * a screen reader the same.
 */
function StepChip({ label, isCurrent, onPress }: StepChipProps) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea
      accessibilityState={{ selected: isCurrent }}
      aria-current={isCurrent ? 'step' : undefined}
      onPress={onPress}
      reach={CHIP_REACH}
      ringInside
      style={[
        styles.chip,
        {
          borderRadius: radius.full,
          borderColor: isCurrent ? colors.primary : colors.outlineVariant,
          backgroundColor: isCurrent ? colors.primary : colors.glass.cardFill,
        },
      ]}
    >
      <Text style={[typography.labelMd, { color: isCurrent ? colors.onPrimary : colors.onSurfaceVariant }]}>
        {label}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  chip: { minHeight: 36, paddingHorizontal: 14, borderWidth: 1, justifyContent: 'center' },
});
