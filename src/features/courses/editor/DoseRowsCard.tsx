import { StyleSheet, View } from 'react-native';
import { FieldRow } from '@/components/forms/FieldRow';
import { FigureField } from '@/components/forms/FigureField';
import { CardTitle } from '@/components/layout/CardTitle';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, Chip, IconButton, TimePickerField, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { MEAL_RELATIONS } from '@/domain/records/enumerations';
import { getMealLabel, getUnitLabel } from '@/domain/records/labels';
import { doseRuleOf } from '../detail/typedDose';
import { type AdvancedEdit, type DoseRow, hasSeveralDoses, withAddedRow } from './advancedEdit';

interface DoseRowsCardProps {
  course: Course;
  edit: AdvancedEdit;
  onChange: (changes: Partial<AdvancedEdit>) => void;
}

/** The times of the day with their doses. It shows only what the kind of schedule can store. */
export function DoseRowsCard({ course, edit, onChange }: DoseRowsCardProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { rows, meal, stages } = edit;
  const isChain = course.schedule.kind === 'EVERY_N_HOURS';
  const severalDoses = hasSeveralDoses(course);
  // Where the course has one dose, the first row shows it. Stages take the place of doses by time.
  const showsDose = (index: number) => (severalDoses ? stages.length === 0 : index === 0);

  const changeRow = (index: number, changes: Partial<DoseRow>) =>
    onChange({ rows: rows.map((row, at) => (at === index ? { ...row, ...changes } : row)) });
  const changeDose = (index: number, doseText: string) =>
    severalDoses
      ? changeRow(index, { doseText })
      : onChange({ rows: rows.map((row) => ({ ...row, doseText })) });

  return (
    <Card style={{ gap: spacing.lg }}>
      <CardTitle>{t('courseAdvanced.slots.title')}</CardTitle>
      {rows.map((row, index) => (
        <View key={index} style={{ gap: spacing.sm }}>
          <FieldRow style={{ gap: spacing.sm }}>
            <TimePickerField
              label={t('courseAdvanced.slots.timeLabel')}
              value={row.time}
              onChange={(time) => changeRow(index, { time })}
              containerStyle={styles.field}
            />
            {showsDose(index) && (
              <FigureField
                label={t('courseAdvanced.slots.doseLabel', { unit: getUnitLabel(course.doseUnit, locale) })}
                value={row.doseText}
                rule={doseRuleOf(course)}
                onChangeText={(doseText) => changeDose(index, doseText)}
                containerStyle={styles.field}
              />
            )}
            {rows.length > 1 && (
              <IconButton
                icon="sys-delete"
                accessibilityLabel={t('courseAdvanced.slots.deleteA11y')}
                onPress={() => onChange({ rows: rows.filter((_, at) => at !== index) })}
              />
            )}
          </FieldRow>
          {index === 0 && (
            <View style={[styles.meals, { gap: spacing.sm }]}>
              {MEAL_RELATIONS.map((relation) => (
                <Chip
                  key={relation}
                  label={getMealLabel(relation, locale)}
                  selected={relation === meal}
                  onPress={() => onChange({ meal: relation })}
                />
              ))}
            </View>
          )}
        </View>
      ))}
      {!isChain && (
        <Button
          size="sm"
          variant="tonal"
          icon="sys-add"
          label={t('courseDetail.edit.addIntakeTime')}
          onPress={() => onChange({ rows: withAddedRow(rows, course, locale, edit.fromDateIso) })}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 0 },
  // All four in view: the chosen one is often the last.
  meals: { flexDirection: 'row', flexWrap: 'wrap' },
});
