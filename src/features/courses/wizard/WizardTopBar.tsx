/*
 * Draws the wizard's top bar: a close button, the title with the progress below it, and a button
 * that saves a draft. In a compact layout the step chips follow underneath. The bar only reports
 * presses; position, steps and the busy state come from the parent.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FittedText } from '@/components/controls/FittedText';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useLargeText } from '@/components/layout/useLargeText';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, useBreakpoint, useTheme } from '@/design';
import { StepChips } from './StepChips';
import type { StepKey } from './wizardForm';
import type { WizardStep } from './wizardSteps';

/**
 * Passed to FittedText as the lowest scale for the progress line.
 */
const SMALLEST_PROGRESS = 0.8;
/** In a narrower window the step's name needs the room beside the closing button. */
const WIDTH_FOR_EQUAL_SIDES = 410;

interface WizardTopBarProps {
  /**
   * Needs an entry at the current position, because that step's name is read without a check; an
   * empty list would throw.
   */
  steps: readonly WizardStep[];
  /** Position among the steps, from 0. */
  current: number;
  /**
   * Disables the draft button and fades it to half. Closing stays possible.
   */
  isBusy: boolean;
  onClose: () => void;
  onSaveDraft: () => void;
  onSelectStep: (key: StepKey) => void;
}

export function WizardTopBar({
  steps,
  current,
  isBusy,
  onClose,
  onSaveDraft,
  onSelectStep,
}: WizardTopBarProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { isCompact, width } = useBreakpoint();
  const { t } = useAppTranslation('cabinet');
  const insets = useSafeAreaInsets();
  // useLargeText must stay on the left of the "or": it is a hook, and on the right it would be
  // skipped in narrow windows. At a width of 409 the sides are only as wide as their buttons; from
  // 410 on, with normal text, both are 96.
  const side = useLargeText() || width < WIDTH_FOR_EQUAL_SIDES ? undefined : styles.side;
  // The inset keeps the buttons clear of the status bar or a notch.
  return (
    <GlassBar edge="top" style={{ paddingTop: insets.top }}>
      <View style={[styles.row, { gap: spacing.sm, paddingHorizontal: spacing.sm }]}>
        <View style={side}>
          <IconButton icon="sys-close" accessibilityLabel={t('wizard.closeA11y')} onPress={() => onClose()} />
        </View>
        <View style={styles.titles}>
          <Text
            numberOfLines={1}
            role="heading"
            aria-level={1}
            style={[typography.titleMd, { color: colors.onSurface }]}
          >
            {t('wizard.title')}
          </Text>
          <FittedText
            minimumScale={SMALLEST_PROGRESS}
            testID="wizard-progress"
            style={[typography.labelMd, { color: colors.onSurfaceVariant }]}
          >
            {t('wizard.stepProgress', {
              current: current + 1,
              total: steps.length,
              title: t(`wizard.steps.${steps[current].name}Title`),
            })}
          </FittedText>
        </View>
        <View style={[side, styles.end]}>
          <Button
            variant="ghost"
            size="sm"
            label={t('wizard.draftButton')}
            disabled={isBusy}
            onPress={() => onSaveDraft()}
            style={[styles.draft, isBusy && styles.waiting]}
            testID="wizard-draft-btn"
          />
        </View>
      </View>
      {isCompact && <StepChips steps={steps} current={current} onSelect={onSelectStep} />}
    </GlassBar>
  );
}

/**
 * In the right-hand side, end follows side in the style list, so its flex-end replaces the
 * flex-start and the draft button sits at the outer edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', minHeight: 56 },
  // Equal sides keep the title in the middle.
  side: { width: 96, alignItems: 'flex-start' },
  end: { alignItems: 'flex-end' },
  titles: { ...restOfRow(110), alignItems: 'center' },
  draft: { paddingHorizontal: 8 },
  waiting: { opacity: 0.5 },
});
