import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, GlassSurface, useBreakpoint, useTheme } from '@/design';
import type { WizardStep } from './wizardSteps';

const LEAST_SPACE_BELOW = 14;
/** On wide windows the feedback button floats in the lower left corner. */
const FEEDBACK_SPACE = 80;

interface WizardFooterProps {
  step: WizardStep;
  isFirst: boolean;
  isBusy: boolean;
  onBack: () => void;
  onSkip: () => void;
  onNext: () => void;
  onFinish: () => void;
}

export function WizardFooter({ step, isFirst, isBusy, onBack, onSkip, onNext, onFinish }: WizardFooterProps) {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const { isCompact } = useBreakpoint();
  const { bottom } = useSafeAreaInsets();
  const size = step.optional ? 'sm' : 'md';
  const isLast = step.key === 'review';
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      highlightTop={false}
      borderRadius={0}
      style={[
        styles.bar,
        {
          paddingLeft: isCompact ? spacing.lg : FEEDBACK_SPACE,
          paddingRight: spacing.lg,
          paddingBottom: Math.max(bottom, LEAST_SPACE_BELOW),
          borderTopColor: colors.glass.rimBorder,
        },
      ]}
    >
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
    </GlassSurface>
  );
}

const styles = StyleSheet.create({
  bar: { paddingTop: 12, borderTopWidth: 1 },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end' },
  rest: { flex: 1 },
  main: { minWidth: 240 },
});
