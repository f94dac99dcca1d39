import { StyleSheet, Text, View } from 'react-native';
import { StepperLine } from '@/components/forms/StepperLine';
import { lowerDose, raiseDose } from '@/components/intake/doseSteps';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, IconButton, useTheme } from '@/design';
import type { UnitDoseConfig } from '@/domain/intakes/doseRules';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { DosageUnit } from '@/domain/records/enumerations';
import { formatDoseAmount, getUnitLabel } from '@/domain/records/labels';
import { nextStageDose, STAGE_DAYS } from '../titrationStages';
import type { DurationPreset, WizardStage } from '../wizardForm';

interface TitrationStepEditorProps {
  titrationSteps: readonly WizardStage[];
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
  doseUnit,
  doseAmount,
  unitDoseCfg,
  durationPreset,
  onChangeSteps,
}: TitrationStepEditorProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const changeStage = (index: number, change: (stage: WizardStage) => Partial<WizardStage>) =>
    onChangeSteps((steps) =>
      steps.map((stage, at) => (at === index ? { ...stage, ...change(stage) } : stage)),
    );
  return (
    <View style={{ gap: spacing.md }}>
      {titrationSteps.map((stage, index) => (
        <Card key={index} tone="low" style={{ gap: spacing.sm }}>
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
          <StepperLine
            text={t('wizard.titration.doseLine', {
              dose: formatDoseAmount(stage.doseAmount, locale),
              unit: getUnitLabel(doseUnit, locale),
            })}
            onDecrease={() =>
              changeStage(index, (stage) => ({
                doseAmount: lowerDose(stage.doseAmount, unitDoseCfg),
                isDoseChosen: true,
              }))
            }
            onIncrease={() =>
              changeStage(index, (stage) => ({
                doseAmount: raiseDose(stage.doseAmount, unitDoseCfg),
                isDoseChosen: true,
              }))
            }
          />
          <StepperLine
            text={t('wizard.titration.durationLine', { days: stage.durationValue })}
            onDecrease={() =>
              changeStage(index, ({ durationValue }) => ({ durationValue: Math.max(1, durationValue - 1) }))
            }
            onIncrease={() =>
              changeStage(index, ({ durationValue }) => ({
                durationValue: Math.min(FIGURE_RULES.stageLength.max, durationValue + 1),
              }))
            }
          />
        </Card>
      ))}
      <Button
        variant="tonal"
        size="sm"
        icon="sys-add"
        label={t('courseAdvanced.titration.addStageBtn')}
        onPress={() =>
          onChangeSteps((steps) => [
            ...steps,
            {
              doseAmount: nextStageDose(steps.at(-1)?.doseAmount ?? doseAmount, unitDoseCfg),
              durationValue: STAGE_DAYS,
              isCycles: false,
            },
          ])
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
