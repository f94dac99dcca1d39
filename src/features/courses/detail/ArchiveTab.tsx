import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Badge, Button, Card, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { getCourseStatusLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { openScreen } from '@/shell/navigation/openScreen';
import type { Save } from '@/shell/saving/useSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useMemberName } from './useMemberName';

const store = useKalvioStore.getState;

interface ArchiveTabProps {
  course: Course;
  member: FamilyMember | undefined;
  takenCount: number;
  save: Save;
  onDelete: () => void;
}

export function ArchiveTab({ course, member, takenCount, save, onDelete }: ArchiveTabProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const memberName = useMemberName(member);
  const status = courseStatusOn(course, useTodayIso());

  const complete = async () => {
    await store().setCourseStatus(course.id, 'COMPLETED');
    store().showToast(t('courseDetail.archive.toastCompleted'));
  };

  return (
    <Card tone="low" style={{ gap: spacing.lg }}>
      {status === 'COMPLETED' ? (
        <Badge tone="success" label={t('courseDetail.archive.completedBadge')} />
      ) : (
        <Badge
          label={t('courseDetail.archive.statusBadge', {
            status: getCourseStatusLabel(status, locale),
          })}
        />
      )}
      <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
        {course.name}
      </Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('courseDetail.archive.summary', { member: memberName, count: takenCount })}
      </Text>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          variant="secondary"
          label={t('courseDetail.archive.repeatButton')}
          onPress={() => openScreen({ pathname: '/course/new', params: { memberId: course.memberId } })}
        />
        {course.status !== 'COMPLETED' && (
          <Button
            variant="outline"
            label={t('courseDetail.archive.completeButton')}
            onPress={() => save('complete', complete)}
          />
        )}
        {course.status === 'ARCHIVED' ? (
          <Button
            variant="outline"
            label={t('courseDetail.archive.restoreButton')}
            onPress={() => save('restore', () => store().setCourseStatus(course.id, 'ACTIVE'))}
          />
        ) : (
          <Button
            variant="outline"
            label={t('detail.actions.archive')}
            onPress={() => save('archive', () => store().setCourseStatus(course.id, 'ARCHIVED'))}
          />
        )}
        <Button
          variant="danger"
          icon="sys-delete"
          testID="course-archive-delete-btn"
          label={t('courseDetail.archive.deleteForeverButton')}
          onPress={onDelete}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', flexWrap: 'wrap' } });
