import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useRoomBetweenBars } from '@/components/layout/useRoomBetweenBars';
import { useJustChanged } from '@/components/presses/useJustChanged';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Banner, Card, KeyboardAwareFormScroll, useBreakpoint, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CourseLiveSummaryCard } from './wizard/CourseLiveSummaryCard';
import { CurrentStep } from './wizard/CurrentStep';
import { LinkedCabinetBanner } from './wizard/LinkedCabinetBanner';
import { StepHeading } from './wizard/StepHeading';
import { StepsColumn } from './wizard/StepsColumn';
import { useCourseWizard } from './wizard/useCourseWizard';
import { WizardFooter } from './wizard/WizardFooter';
import { WizardTopBar } from './wizard/WizardTopBar';

const SPACE_BELOW = 112;

/** Leads through a new course, step by step. */
export function CourseWizardScreen() {
  const { colors, componentSizes, spacing, typography } = useTheme().theme;
  const { isCompact, isExpanded } = useBreakpoint();
  const { t } = useAppTranslation('cabinet');
  const memberNameDisplayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const wizard = useCourseWizard();
  const { form, values, safetyAlerts, steps, current, error, errorCount, isBusy } = wizard;
  const step = steps[current];
  const shown = `${step.key} ${errorCount}`;
  const [firstShown] = useState(shown);
  const [hasMoved, setHasMoved] = useState(false);
  if (!hasMoved && shown !== firstShown) setHasMoved(true);
  // With its medicine, the banner above the step comes and goes.
  const justChanged = useJustChanged(`${step.key} ${form.cabinetMedicineId}`);
  const warnsOfLinked =
    values.isStreamlinedFromCabinet && step.key !== 'review' && step.key !== 'med' && safetyAlerts.length > 0;

  const summary = (
    <CourseLiveSummaryCard {...form} {...values} memberNameDisplayMode={memberNameDisplayMode} />
  );
  const hasRoom = useRoomBetweenBars();
  const footer = (
    <WizardFooter
      step={step}
      isFirst={current === 0}
      isBusy={isBusy}
      onBack={wizard.goToPrevStep}
      onSkip={wizard.handleSkipCurrentOptionalStep}
      onNext={wizard.goNext}
      onFinish={wizard.handleFinish}
    />
  );
  return (
    // Android would drop this view each time it takes touches again, attach all within it anew, and close the keyboard.
    <View collapsable={false} style={[styles.screen, justChanged && styles.untouchable]}>
      <WizardTopBar
        steps={steps}
        current={current}
        isBusy={isBusy}
        onClose={() => safeGoBack(router)}
        onSaveDraft={wizard.handleSaveDraft}
        onSelectStep={wizard.selectStep}
      />
      <KeyboardAwareFormScroll
        // Each step begins at its top, and so does one that cannot be left: there stands why.
        key={shown}
        style={styles.form}
        extraBottomPadding={hasRoom ? SPACE_BELOW : 0}
        contentContainerStyle={[
          styles.content,
          { maxWidth: componentSizes.maxContentWidth, gap: spacing.lg, padding: spacing.lg },
        ]}
      >
        {error && (
          <Banner tone="error" title={t('wizard.errorBannerTitle')} message={error} testID="wizard-error" />
        )}
        <LinkedCabinetBanner
          {...values}
          linkedCabinet={values.chosenCabinet}
          hideOnReview={step.key === 'review'}
          onEditDetails={wizard.editMedicine}
          onUnlink={wizard.handleUnlinkCabinet}
        />
        {warnsOfLinked && (
          <ClinicalSafetyCard
            compact
            collapsible
            // Read once, it makes way for the steps that follow. The last one shows it in full again.
            defaultExpanded={step.key === 'who' || step.key === 'schedule'}
            alerts={safetyAlerts}
          />
        )}
        <View style={[styles.columns, { gap: spacing.lg }]}>
          {!isCompact && <StepsColumn steps={steps} current={current} onSelect={wizard.selectStep} />}
          <Card style={[styles.step, { gap: spacing.lg }]}>
            <View style={[styles.header, { gap: spacing.sm }]}>
              <View style={[styles.title, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
                <StepHeading
                  title={t('wizard.stepHeader', {
                    step: current + 1,
                    title: t(`wizard.steps.${step.name}Title`),
                  })}
                  takesFocus={hasMoved}
                />
                {step.optional && <Badge label={t('wizard.optionalBadge')} />}
              </View>
              <Text
                style={[
                  typography.labelMd,
                  typography.tabular,
                  styles.count,
                  { color: colors.onSurfaceVariant },
                ]}
              >
                {current + 1}/{steps.length}
              </Text>
            </View>
            <CurrentStep wizard={wizard} summaryElement={summary} />
          </Card>
          {isExpanded && <View style={styles.summary}>{summary}</View>}
        </View>
        {!hasRoom && footer}
      </KeyboardAwareFormScroll>
      {hasRoom && footer}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  untouchable: { pointerEvents: 'none' },
  form: { flex: 1 },
  content: { width: '100%', alignSelf: 'center' },
  columns: { flexDirection: 'row', alignItems: 'flex-start' },
  step: { flex: 1, minWidth: 0 },
  header: { flexDirection: 'row', alignItems: 'flex-start' },
  title: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // On one line with the title.
  count: { lineHeight: 24 },
  summary: { width: 300 },
});
