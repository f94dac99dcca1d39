import { StyleSheet, Text, View } from 'react-native';
import { StepperLine } from '@/components/forms/StepperLine';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, DoseSelector, IconButton, useTheme } from '@/design';
import type { UnitDoseConfig } from '@/domain/intakes/doseRules';
import { doseRule, FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { DosageUnit, MedicationForm } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import { doseAdvice } from '../stepChecks';
import { newStage, nextStageDose, withStageDose } from '../titrationStages';
import type { DurationPreset, WizardStage } from '../wizardForm';

interface TitrationStepEditorProps {
  titrationSteps: readonly WizardStage[];
  form: MedicationForm;
  doseUnit: DosageUnit;
  /** The course's own dose. */
  doseAmount: number;
  unitDoseCfg: UnitDoseConfig;
  /** Null where the course ends with the last stage. */
  durationPreset: DurationPreset | null;
  /** Gets the change instead of its result, so that quick presses add up. */
  onChangeSteps: (update: (steps: WizardStage[]) => WizardStage[]) => void;
}

/** The stages by which the dose changes. */
export function TitrationStepEditor({
  titrationSteps,
  form,
  doseUnit,
  doseAmount,
  unitDoseCfg,
  durationPreset,
  onChangeSteps,
}: TitrationStepEditorProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const changeDays = (index: number, by: 1 | -1) =>
    onChangeSteps((steps) =>
      steps.map((stage, at) => {
        const days = Math.max(1, Math.min(FIGURE_RULES.stageLength.max, stage.durationValue + by));
        return at === index ? { ...stage, durationValue: days } : stage;
      }),
    );
  return (
    <View style={{ gap: spacing.md }}>
      {titrationSteps.map((stage, index) => (
        <View key={index} role="group" aria-label={t('wizard.titration.stageTitle', { index: index + 1 })}>
          <Card tone="low" style={{ gap: spacing.sm }}>
            <View style={styles.header}>
              <Text style={[typography.titleSm, styles.title, { color: colors.onSurface }]}>
                {t('wizard.titration.stageTitle', { index: index + 1 })}
              </Text>
              {titrationSteps.length > 1 && (
                <IconButton
                  icon="sys-delete"
                  accessibilityLabel={t('wizard.titration.deleteStageA11y')}
                  onPress={() => onChangeSteps((steps) => steps.filter((_, at) => at !== index))}
                />
              )}
            </View>
            <DoseSelector
              value={stage.doseAmount}
              typed={stage.doseText ?? null}
              unit={getUnitLabel(doseUnit, locale)}
              step={unitDoseCfg.step}
              rule={doseRule(doseUnit)}
              advice={doseAdvice({ form, doseUnit, doseText: stage.doseText ?? null }, locale)}
              onChange={(doseAmount, doseText) =>
                onChangeSteps((steps) => withStageDose(steps, index, { doseAmount, doseText }, unitDoseCfg))
              }
            />
            <StepperLine
              text={t('wizard.titration.durationLine', { days: stage.durationValue })}
              onDecrease={() => changeDays(index, -1)}
              onIncrease={() => changeDays(index, 1)}
            />
          </Card>
        </View>
      ))}
      <Button
        variant="tonal"
        size="sm"
        icon="sys-add"
        label={t('courseAdvanced.titration.addStageBtn')}
        onPress={() =>
          onChangeSteps((steps) => {
            const before = steps.at(-1)?.doseAmount ?? doseAmount;
            return [...steps, newStage(nextStageDose(before, unitDoseCfg))];
          })
        }
      />
      {/* Its length follows the doses. Above them, it would move another button under the finger that presses "+". */}
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t(durationPreset ? 'wizard.titration.intro' : 'wizard.titration.introEnding')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
  title: { flex: 1 },
});
