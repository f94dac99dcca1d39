import { StyleSheet, Text, View } from 'react-native';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { CardTitle } from '@/components/layout/CardTitle';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, IconButton, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { getUnitLabel } from '@/domain/records/labels';
import { type AdvancedEdit, readStages, rulesOf, type StageRow, withAddedStage } from './advancedEdit';
import { stageDays, stagesAround } from './stageDays';

interface StagesCardProps {
  course: Course;
  edit: AdvancedEdit;
  onChange: (stages: StageRow[]) => void;
}

/** The stages in which the dose changes from now on. */
export function StagesCard({ course, edit: { stages, fromDateIso }, onChange }: StagesCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const steps = readStages(stages, course);
  const rules = rulesOf(course);
  const { passed } = stagesAround(course, fromDateIso);
  const days = stageDays([...passed, ...steps]).slice(passed.length);

  const change = (index: number, changes: Partial<StageRow>) =>
    onChange(stages.map((stage, at) => (at === index ? { ...stage, ...changes } : stage)));
  const headerOf = (index: number) => {
    const range = days[index];
    if (range) return t('courseAdvanced.titration.stageHeader', { index: index + 1, ...range });
    const cycles = t('wizard.cycle.cyclesCount', { count: steps[index].durationValue });
    return `${t('wizard.titration.stageTitle', { index: index + 1 })} · ${cycles}`;
  };

  return (
    <Card style={{ gap: spacing.lg }}>
      <CardTitle>{t('courseAdvanced.titration.title')}</CardTitle>
      {stages.map((stage, index) => {
        const isLast = index === stages.length - 1;
        return (
          <View
            key={index}
            style={[
              styles.stage,
              {
                gap: spacing.sm,
                padding: spacing.md,
                borderRadius: radius.md,
                backgroundColor: isLast ? colors.primarySoft : colors.surfaceLow,
                borderColor: isLast ? colors.primary : colors.outlineVariant,
              },
            ]}
          >
            <View style={styles.header}>
              <Text style={[typography.titleSm, styles.field, { color: colors.onSurface }]}>
                {headerOf(index)}
              </Text>
              <IconButton
                icon="sys-delete"
                accessibilityLabel={t('courseAdvanced.titration.deleteStageA11y', { index: index + 1 })}
                onPress={() => onChange(stages.filter((_, at) => at !== index))}
              />
            </View>
            <FieldPair>
              <FigureField
                label={t('courseAdvanced.slots.doseLabel', { unit: getUnitLabel(course.doseUnit, locale) })}
                value={stage.doseText}
                rule={rules.dose}
                onChangeText={(doseText) => change(index, { doseText })}
              />
              <FigureField
                label={t(
                  stage.isCycles ? 'wizard.cycle.repeatCountLabel' : 'courseAdvanced.titration.durationLabel',
                )}
                value={stage.durationText}
                rule={rules.stageLength}
                onChangeText={(durationText) => change(index, { durationText })}
              />
            </FieldPair>
          </View>
        );
      })}
      <Button
        size="sm"
        variant="tonal"
        icon="sys-add"
        label={t('courseAdvanced.titration.addStageBtn')}
        onPress={() => onChange(withAddedStage(stages, course, locale, fromDateIso))}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  stage: { borderWidth: 1 },
  header: { flexDirection: 'row', alignItems: 'center' },
  field: { flex: 1, minWidth: 0 },
});
