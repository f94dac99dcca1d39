import { Text } from 'react-native';
import { addDays, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, DatePickerField, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { getFormLabel } from '@/domain/records/labels';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import type { Save } from '@/shell/saving/useSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { CourseStatusBadge } from './CourseStatusBadge';

const store = useKalvioStore.getState;

interface PauseTabProps {
  course: Course;
  autoResumeDateIso: string;
  onChangeDate: (dateIso: string) => void;
  save: Save;
}

export function PauseTab({ course, autoResumeDateIso, onChangeDate, save }: PauseTabProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { viewer } = useViewer();

  const resume = async () => {
    await store().setCourseStatus(course.id, 'ACTIVE');
    // Of one that is over by now, the store has said so.
    if (courseStatusOn({ ...course, status: 'ACTIVE' }, todayIso()) === 'ACTIVE') {
      store().showToast(t('courseDetail.pause.toastResumed'));
    }
  };
  // With a day that has come it would not be paused at all.
  const tomorrow = addDays(todayIso(), 1);
  const pauseUntil = (dateIso: string) =>
    save(`pause until ${dateIso}`, () =>
      store().setCourseStatus(course.id, 'PAUSED', {
        autoResumeDateIso: dateIso >= tomorrow ? dateIso : null,
      }),
    );
  const changeDate = (dateIso: string) => {
    onChangeDate(dateIso);
    // A paused course has no button that would save it.
    if (course.status === 'PAUSED') pauseUntil(dateIso);
  };

  return (
    <Card style={{ gap: spacing.lg }}>
      <CourseStatusBadge course={course} activeLabel="courseDetail.pause.currentlyActive" />
      <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
        {`${course.name} · ${getFormLabel(course.form, locale)}`}
      </Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('courseDetail.pause.description')}
        {/* Who has the child every other week may only want his own phone to be silent. */}
        {course.memberId !== viewer?.id && ` ${t('courseDetail.pause.forWholeFamily')}`}
      </Text>
      <DatePickerField
        optional
        label={t('courseDetail.pause.autoResumeLabel')}
        testID="course-resume-date-btn"
        value={autoResumeDateIso}
        minimumDate={new Date(`${tomorrow}T12:00`)}
        onChange={changeDate}
      />
      {course.status === 'PAUSED' ? (
        <Button label={t('courseDetail.pause.resumeNow')} onPress={() => save('resume', resume)} />
      ) : (
        <Button
          variant="secondary"
          label={t('courseDetail.pause.pauseButton')}
          onPress={() => pauseUntil(autoResumeDateIso)}
        />
      )}
    </Card>
  );
}
