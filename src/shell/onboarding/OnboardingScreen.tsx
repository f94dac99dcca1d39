/*
 * Shows the onboarding wizard one step at a time, once the store is ready and the user is signed
 * in or working locally. OnboardingScreen is the gate, and OnboardingWizard behind it takes
 * answers, current step and handlers from useOnboarding. The parts below are given these as props
 * and report changes back through the handlers. The step ties the page together: it selects the
 * introduction, the fields, the checklist's marks, the progress and the main button's label.
 */
import { Redirect } from 'expo-router';
import { type GestureResponderEvent, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { IconButton } from '@/components/controls/IconButton';
import { KeyboardAwareFormScroll } from '@/components/forms/KeyboardAwareFormScroll';
import { Banner } from '@/components/layout/Banner';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { reminderReach } from '@/notifications/reminderReach';
import { useKalvioStore } from '@/store/useKalvioStore';
import { StartSplash } from '../start/StartSplash';
import { OnboardingChecklist } from './OnboardingChecklist';
import { ONBOARDING_STEPS, type OnboardingStep, stepIndex } from './onboardingSteps';
import { StepFields } from './StepFields';
import { useOnboarding } from './useOnboarding';

/** The feedback button floats in it, clear of the page's own buttons. */
const SPACE_BELOW = 144;

/** A page that is opened again here has its family still to load, or none to set up. */
export function OnboardingScreen() {
  // Two narrow selectors, so the gate renders again only when one of these values changes.
  const initialized = useKalvioStore((state) => state.initialized);
  const authMode = useKalvioStore((state) => state.authMode);
  // Stands before the check of authMode, so that nobody is redirected on a value read before the
  // store reports itself initialized.
  if (!initialized) return <StartSplash />;
  if (authMode === 'unauthenticated') return <Redirect href="/(auth)/welcome" />;
  // A component of its own, so that useOnboarding and the other hooks of the wizard first run when
  // both checks have passed.
  return <OnboardingWizard />;
}

/**
 * Since the scroll view's key is the step, a change of step mounts everything inside it anew.
 * Whatever must outlast a step, such as the answers, has to live in useOnboarding and not in the
 * state of a field.
 */
function OnboardingWizard() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const insets = useSafeAreaInsets();
  const wizard = useOnboarding();
  // running is null while nothing is under way. Otherwise it names the action: 'goOn' puts the
  // main button into its loading state and 'leave' the later button, while both are disabled in
  // either case, so one action cannot be started from here during the other.
  const { answers, step, running } = wizard;

  return (
    // Each step begins at its top, however far down the button of the last one was.
    <KeyboardAwareFormScroll
      key={step}
      contentContainerStyle={[styles.page, { padding: spacing.lg, paddingTop: insets.top + spacing.sm }]}
      extraBottomPadding={insets.bottom + SPACE_BELOW}
    >
      <View style={[styles.column, { gap: spacing.lg }]}>
        <View style={{ gap: spacing.sm }}>
          <TopRow step={step} onBack={wizard.goBack} onSkip={wizard.skip} />
          <StepProgress step={step} />
        </View>
        <StepIntroduction step={step} />
        <StepFields step={step} answers={answers} added={wizard.added} onChange={wizard.change} />
        <OnboardingChecklist step={step} answers={answers} />
        {wizard.hasFailed && <Banner tone="error" title={t('errorState.defaultTitle', { ns: 'ui' })} />}
        <View style={{ gap: spacing.sm }}>
          <Button
            fullWidth
            size="lg"
            label={t(`onboarding.steps.${step}.cta`)}
            loading={running === 'goOn'}
            disabled={running !== null}
            onPress={wizard.handlePrimary}
            testID="onboarding-primary-btn"
          />
          <Button
            fullWidth
            variant="ghost"
            label={t('onboarding.configureLater')}
            loading={running === 'leave'}
            disabled={running !== null}
            onPress={wizard.setUpLater}
            testID="onboarding-later-btn"
          />
        </View>
      </View>
    </KeyboardAwareFormScroll>
  );
}

/**
 * Both handlers go to the buttons unwrapped and so receive the press event itself.
 */
interface TopRowProps {
  step: OnboardingStep;
  onBack: (event: GestureResponderEvent) => void;
  onSkip: (event: GestureResponderEvent) => void;
}

function TopRow({ step, onBack, onSkip }: TopRowProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  // stepIndex counts from 0 and people from 1: the step at index 0 is announced as number 1. The
  // total comes from the list, so adding a step corrects the text as well.
  const progress = t('onboarding.stepProgress', {
    current: stepIndex(step) + 1,
    total: ONBOARDING_STEPS.length,
  });
  return (
    <View style={styles.topRow}>
      <IconButton
        icon="sys-back"
        accessibilityLabel={t('onboarding.back')}
        onPress={onBack}
        testID="onboarding-back-btn"
      />
      <Text style={[typography.labelLg, { color: colors.onSurfaceVariant }]}>{progress}</Text>
      <Button
        variant="ghost"
        size="sm"
        label={t('onboarding.skip')}
        onPress={onSkip}
        testID="onboarding-skip-btn"
      />
    </View>
  );
}

/**
 * Hidden from screen readers, since the top row already gives the same progress in words.
 */
function StepProgress({ step }: { step: OnboardingStep }) {
  const { colors, radius, spacing } = useTheme().theme;
  // The current step counts as filled: at index 2 the segments 0, 1 and 2 take the primary colour,
  // and the first step already shows one.
  const current = stepIndex(step);
  return (
    <View aria-hidden style={[styles.segments, { gap: spacing.xs }]}>
      {ONBOARDING_STEPS.map(({ key }, index) => (
        <View
          key={key}
          style={[
            styles.segment,
            {
              borderRadius: radius.full,
              backgroundColor: index <= current ? colors.primary : colors.surfaceHigh,
            },
          ]}
        />
      ))}
    </View>
  );
}

/**
 * Takes the icon from the step's entry in ONBOARDING_STEPS and the two texts from introductionOf,
 * which returns keys that are translated here.
 */
function StepIntroduction({ step }: { step: OnboardingStep }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  // The selector returns a boolean, so a change between two modes that are both not local does not
  // render this again.
  const isLocal = useKalvioStore(({ authMode }) => authMode === 'local-only');
  const [title, subtitle] = introductionOf(step, isLocal);
  return (
    <View style={{ gap: spacing.sm }}>
      <GlassSurface depth="hero3d" borderRadius={radius.lg} style={styles.tile}>
        <DecorativeIcon
          name={ONBOARDING_STEPS[stepIndex(step)].icon}
          size={40}
          color={colors.primary}
          active
        />
      </GlassSurface>
      <Text role="heading" aria-level={1} style={[typography.headlineMd, { color: colors.onSurface }]}>
        {t(title)}
      </Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{t(subtitle)}</Text>
    </View>
  );
}

/**
 * Picks the text keys for a step. Most follow the pattern of the step's name, and two cases depart
 * from it: notifications by what reminders can do on this device, and invite by whether the user
 * works locally.
 */
function introductionOf(
  step: OnboardingStep,
  isLocal: boolean,
): [title: TextKey<'auth'>, subtitle: TextKey<'auth'>] {
  const reach = reminderReach();
  // Any reach but 'alarms' replaces both texts, with a subtitle named after the reach itself. Each
  // further value of reach therefore needs a message under permissions.reach. With 'alarms' the
  // step falls through to the usual pattern.
  if (step === 'notifications' && reach !== 'alarms') {
    return ['onboarding.steps.notifications.titlePlain', `permissions.reach.${reach}.message`];
  }
  // For invite the title is onboarding.steps.invite.title in both modes; only the subtitle
  // changes, to subtitleLocal when isLocal is true.
  return [
    `onboarding.steps.${step}.title`,
    step === 'invite' && isLocal
      ? 'onboarding.steps.invite.subtitleLocal'
      : `onboarding.steps.${step}.subtitle`,
  ];
}

/**
 * The column fills a narrow window and stops at 440 on a wider one, where the page centres it. The
 * top row may wrap, so that long labels or large type move to a second line instead of being
 * squeezed.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center' },
  column: { width: '100%', maxWidth: 440 },
  topRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  segments: { flexDirection: 'row' },
  segment: { flex: 1, height: 6 },
  tile: { width: 64, height: 64, alignItems: 'center', justifyContent: 'center' },
});
