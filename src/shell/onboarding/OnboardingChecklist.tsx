/*
 * Lists the onboarding steps in their fixed order and shows how far the user has come. It keeps no
 * state: the current step decides the look of each row, and the answers feed the texts, so both
 * follow the wizard on each render.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { Card } from '@/components/layout/Card';
import { useAppTranslation } from '@/core/useAppTranslation';
import { type Theme, useTheme } from '@/design/theme';
import { checklistTexts } from './checklistTexts';
import type { OnboardingAnswers } from './onboardingAnswers';
import { ONBOARDING_STEPS, type OnboardingStep, stepIndex } from './onboardingSteps';

/**
 * Chooses a row's look from its index minus that of the current step. With the current step at
 * index 2, row 0 gives -2 and looks done, row 2 gives 0 and stands out, row 3 gives 1 and is
 * muted. Position alone decides, not whether anything was entered.
 */
function rowLook(distance: number, { colors, typography }: Theme) {
  if (distance < 0) {
    return {
      icon: 'status-taken',
      iconColor: colors.success,
      text: typography.bodyMd,
      color: colors.onSurface,
    };
  }
  if (distance === 0) {
    return {
      icon: 'status-scheduled',
      iconColor: colors.primary,
      text: typography.titleSm,
      color: colors.onSurface,
    };
  }
  // Only rows still ahead get here, and icon and text share the muted colour.
  const muted = colors.onSurfaceVariant;
  return { icon: 'status-attention', iconColor: muted, text: typography.bodyMd, color: muted };
}

interface OnboardingChecklistProps {
  step: OnboardingStep;
  answers: OnboardingAnswers;
}

export function OnboardingChecklist({ step, answers }: OnboardingChecklistProps) {
  const { theme } = useTheme();
  const { t } = useAppTranslation('auth');
  const texts = checklistTexts(answers, t);
  return (
    <Card tone="low" style={{ gap: theme.spacing.sm }}>
      {ONBOARDING_STEPS.map(({ key }, index) => {
        const look = rowLook(index - stepIndex(step), theme);
        return (
          <View key={key} style={[styles.row, { gap: theme.spacing.sm }]}>
            <DecorativeIcon
              name={look.icon}
              size={theme.iconSizes.xs}
              color={look.iconColor}
              appearance="glyph"
            />
            <Text style={[look.text, styles.text, { color: look.color }]}>{texts[key]}</Text>
          </View>
        );
      })}
    </Card>
  );
}

/**
 * The text takes the width beside the icon, so a long answer wraps there.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { flex: 1 },
});
