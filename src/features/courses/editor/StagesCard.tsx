import { StyleSheet, Text, View } from 'react-native';
import { CardTitle } from '@/components/layout/CardTitle';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, IconButton, TextInputField, useTheme } from '@/design';
import { getUnitLabel } from '@/domain/labels';
import type { Course } from '@/domain/records/course';
import { readStages, type StageRow, withAddedStage } from './advancedEdit';
import { stageDays } from './stageDays';

interface StagesCardProps {
  course: Course;
  stages: readonly StageRow[];
  onChange: (stages: StageRow[]) => void;
}

/** The stages in which the dose changes from the course's start on. */
export function StagesCard({ course, stages, onChange }: StagesCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const steps = readStages(stages, course);
  const days = stageDays(steps);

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
            <View style={[styles.fields, { gap: spacing.sm }]}>
              <TextInputField
                label={t('courseAdvanced.slots.doseLabel', { unit: getUnitLabel(course.doseUnit, locale) })}
                inputMode="decimal"
                value={stage.doseText}
                onChangeText={(doseText) => change(index, { doseText })}
                containerStyle={styles.field}
              />
              <TextInputField
                label={t(
                  stage.isCycles ? 'wizard.cycle.repeatCountLabel' : 'courseAdvanced.titration.durationLabel',
                )}
                inputMode="numeric"
                value={stage.durationText}
                onChangeText={(durationText) => change(index, { durationText })}
                containerStyle={styles.field}
              />
            </View>
          </View>
        );
      })}
      <Button
        size="sm"
        variant="tonal"
        icon="sys-add"
        label={t('courseAdvanced.titration.addStageBtn')}
        onPress={() => onChange(withAddedStage(stages, course, locale))}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  stage: { borderWidth: 1 },
  header: { flexDirection: 'row', alignItems: 'center' },
  fields: { flexDirection: 'row', alignItems: 'flex-end' },
  field: { flex: 1, minWidth: 0 },
});
