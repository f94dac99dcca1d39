import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { evaluateMemberActiveCoursesSafety } from '@/domain/safety/evaluation';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { CourseView } from './useCourse';

/** What the safety check has found about an active course; nothing when it found none. */
export function CourseSafety({ course, member, viewer }: Omit<CourseView, 'mayManage'>) {
  const { locale } = useAppTranslation();
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  if (course.status !== 'ACTIVE') return null;
  const alerts = evaluateMemberActiveCoursesSafety(member, courses, medicines, viewer, locale).filter(
    ({ involvedCourseIds }) => involvedCourseIds.includes(course.id),
  );
  return <ClinicalSafetyCard compact alerts={alerts} testID="course-detail-safety-card" />;
}
