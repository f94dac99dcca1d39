/*
 * Lists the wizard's steps as numbered rows under a line with their count, and highlights the
 * current one. It holds no state: a press hands the step's key to the parent, and the highlight
 * moves once a new current comes back.
 */
import { StyleSheet, Text } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import type { StepKey } from './wizardForm';
import type { WizardStep } from './wizardSteps';

interface StepsColumnProps {
  steps: readonly WizardStep[];
  /**
   * Compared with the position in steps, which starts at 0, so 2 highlights the row labelled "3."
   */
  current: number;
  /**
   * Gets the key and not the position, so the parent need not know the order shown here.
   */
  onSelect: (key: StepKey) => void;
}

/** All steps below one another, where there is room for them beside the current one. */
export function StepsColumn({ steps, current, onSelect }: StepsColumnProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <Card tone="low" style={[styles.column, { gap: spacing.xs, padding: spacing.md }]}>
      <Text style={[typography.labelMd, styles.heading, { color: colors.onSurfaceVariant }]}>
        {t('wizard.setupStepsCount', { count: steps.length })}
      </Text>
      {steps.map((step, index) => (
        <StepRow
          key={step.key}
          label={`${index + 1}. ${t(`wizard.steps.${step.name}Title`)}`}
          isCurrent={index === current}
          onPress={() => onSelect(step.key)}
        />
      ))}
    </Card>
  );
}

interface StepRowProps {
  label: string;
  isCurrent: boolean;
  onPress: () => void;
}

/**
 * The bold style comes after the typography in the list because later styles win; put before it,
 * the weight could be overridden.
 */
function StepRow({ label, isCurrent, onPress }: StepRowProps) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea
      accessibilityState={{ selected: isCurrent }}
      aria-current={isCurrent ? 'step' : undefined}
      onPress={onPress}
      style={[styles.row, { borderRadius: radius.sm }, isCurrent && { backgroundColor: colors.primarySoft }]}
    >
      <Text
        style={[
          typography.labelLg,
          isCurrent && styles.currentText,
          { color: isCurrent ? colors.primary : colors.onSurfaceVariant },
        ]}
      >
        {label}
      </Text>
    </PressArea>
  );
}

/**
 * The width is fixed, but rows have only a minimum height, so a long title wraps and its row
 * grows.
 */
const styles = StyleSheet.create({
  column: { width: 224 },
  heading: { paddingHorizontal: 10, paddingVertical: 6 },
  row: { minHeight: 44, paddingHorizontal: 10, paddingVertical: 6, justifyContent: 'center' },
  currentText: { fontWeight: '700' },
});
