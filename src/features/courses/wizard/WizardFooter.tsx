/*
 * Draws the wizard's bottom buttons and picks their wording, size and action from the step it is
 * given. Back is left out on the first step, and skip appears only on an optional one. The main
 * button either goes on or finishes, and the parent carries out each of these actions.
 */
import { StyleSheet, View } from 'react-native';
import { ActionBar } from '@/components/layout/ActionBar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useBreakpoint, useTheme } from '@/design';
import type { WizardStep } from './wizardSteps';

interface WizardFooterProps {
  step: WizardStep;
  isFirst: boolean;
  isBusy: boolean;
  onBack: () => void;
  onSkip: () => void;
  onNext: () => void;
  onFinish: () => void;
}

/** Its buttons stay where they are from step to step, and mean another one. */
export function WizardFooter({ step, isFirst, isBusy, onBack, onSkip, onNext, onFinish }: WizardFooterProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const { isCompact } = useBreakpoint();
  // An optional step adds the skip button, which is small, so the others shrink to match it and
  // leave room.
  const size = step.optional ? 'sm' : 'md';
  // Decided by the key, not by the position: the review step has to be the final one, since its
  // main button calls onFinish and never onNext.
  const isLast = step.key === 'review';
  return (
    <ActionBar style={{ paddingRight: spacing.lg }}>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        {!isFirst && (
          <Button
            variant="outline"
            size={size}
            label={t('common.back')}
            onPress={() => onBack()}
            testID="wizard-back-btn"
          />
        )}
        {step.optional && (
          <Button
            variant="tonal"
            size="sm"
            label={t(step.key === 'cycle' ? 'wizard.footer.noCycle' : 'wizard.footer.skip')}
            onPress={() => onSkip()}
            testID="wizard-skip-btn"
          />
        )}
        <Button
          size={size}
          label={t(isLast ? 'wizard.footer.createCourse' : 'wizard.footer.next')}
          loading={isBusy}
          onPress={() => (isLast ? onFinish() : onNext())}
          style={isCompact ? styles.rest : styles.main}
          testID="wizard-next-btn"
        />
      </View>
    </ActionBar>
  );
}

/**
 * Buttons that do not fit side by side wrap onto another row and stay aligned to the right.
 */
const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end' },
  // On a zoomed page it takes a row of its own rather than lose its word.
  rest: { flexGrow: 1 },
  main: { minWidth: 240 },
});
