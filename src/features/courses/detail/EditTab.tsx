import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { CourseSummary } from './CourseSummary';
import { PrivacyBlock } from './PrivacyBlock';
import { QuickEditFields } from './QuickEditFields';
import type { QuickEdit } from './quickEdit';
import type { CourseView } from './useCourse';

type EditTabProps = Omit<CourseView, 'mayManage'> & {
  edit: QuickEdit;
  onEdit: (changes: Partial<QuickEdit>) => void;
  takenCount: number;
  onSave: () => void;
  onDelete: () => void;
};

export function EditTab({
  course,
  member,
  viewer,
  edit,
  onEdit,
  takenCount,
  onSave,
  onDelete,
}: EditTabProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <Card style={{ gap: spacing.lg }}>
      <CourseSummary course={course} member={member} />
      <QuickEditFields course={course} edit={edit} onEdit={onEdit} />
      <PrivacyBlock course={course} member={member} viewer={viewer} />
      <View style={[styles.note, { gap: spacing.sm }]}>
        <DecorativeIcon name="nav-history" size={20} color={colors.onSurfaceVariant} />
        <Text style={[typography.bodySm, styles.noteText, { color: colors.onSurfaceVariant }]}>
          {t('courseDetail.edit.historyNote', { count: takenCount })}
        </Text>
      </View>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button label={t('common.save')} onPress={onSave} style={styles.half} />
        <Button
          variant="outline"
          label={t('courseDetail.edit.advancedEditorsBtn')}
          onPress={() => openScreen({ pathname: '/course/[id]/edit', params: { id: course.id } })}
          style={styles.half}
        />
      </View>
      <Button
        fullWidth
        size="sm"
        variant="danger"
        icon="sys-delete"
        testID="course-delete-btn"
        label={t('courseDetail.edit.deleteCourseBtn')}
        onPress={onDelete}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  note: { flexDirection: 'row', alignItems: 'center' },
  noteText: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap' },
  half: restOfRow(100),
});
