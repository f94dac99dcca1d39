import { Text } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import { CourseSafety } from './CourseSafety';
import { CourseSummary } from './CourseSummary';
import { FormPage } from './FormPage';
import type { CourseView } from './useCourse';

/** A course of somebody who manages it himself. */
export function CourseReadOnly({ course, member, viewer }: CourseView) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <FormPage title={t('courseDetail.readOnly.title')} subtitle={t('courseDetail.readOnly.subtitle')}>
      <CourseSafety course={course} member={member} viewer={viewer} />
      <Card style={{ gap: spacing.md }}>
        <CourseSummary withDose course={course} member={member} />
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t('courseDetail.readOnly.hint')}
        </Text>
      </Card>
    </FormPage>
  );
}
