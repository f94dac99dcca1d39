import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { CardTitle } from '@/components/layout/CardTitle';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, TextInputField, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { type AdvancedEdit, rulesOf } from './advancedEdit';

interface AsNeededCardProps {
  course: Course;
  edit: AdvancedEdit;
  onChange: (changes: Partial<AdvancedEdit>) => void;
}

export function AsNeededCard({ course, edit, onChange }: AsNeededCardProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const rules = rulesOf(course);
  return (
    <Card style={{ gap: spacing.md }}>
      <CardTitle>{t('courseAdvanced.prn.title')}</CardTitle>
      <FieldPair>
        <FigureField
          label={t('courseAdvanced.prn.minIntervalLabel')}
          value={edit.minIntervalText}
          rule={rules.minInterval}
          onChangeText={(minIntervalText) => onChange({ minIntervalText })}
        />
        <FigureField
          label={t('courseAdvanced.prn.maxPerDayLabel')}
          value={edit.maxPerDayText}
          rule={rules.maxPerDay}
          onChangeText={(maxPerDayText) => onChange({ maxPerDayText })}
        />
      </FieldPair>
      <TextInputField
        multiline
        label={t('courseAdvanced.prn.triggerLabel')}
        value={edit.conditionNote}
        onChangeText={(conditionNote) => onChange({ conditionNote })}
      />
    </Card>
  );
}
