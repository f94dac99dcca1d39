import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Badge } from '@/design';
import type { Course } from '@/domain/records/course';
import type { CourseStatus } from '@/domain/records/enumerations';
import { getCourseStatusLabel } from '@/domain/records/labels';
import { courseStatusOn } from '@/domain/schedule/courseStatus';

const TONES = {
  ACTIVE: 'success',
  PAUSED: 'warning',
  COMPLETED: 'neutral',
  ARCHIVED: 'neutral',
} as const satisfies Record<CourseStatus, string>;

/** Where a course says more than the status's own name. */
const LABELS: Partial<Record<CourseStatus, TextKey<'cabinet'>>> = {
  ACTIVE: 'courseDetail.status.activeCourse',
  ARCHIVED: 'courseDetail.status.archive',
};

interface CourseStatusBadgeProps {
  course: Course;
  /** Stands for the label of an active course. */
  activeLabel?: TextKey<'cabinet'>;
}

export function CourseStatusBadge({ course, activeLabel }: CourseStatusBadgeProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const status = courseStatusOn(course, useTodayIso());
  const key = (status === 'ACTIVE' && activeLabel) || LABELS[status];
  return <Badge tone={TONES[status]} label={key ? t(key) : getCourseStatusLabel(status, locale)} />;
}
