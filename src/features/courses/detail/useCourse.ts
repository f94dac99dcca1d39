import { canViewerMarkSlot } from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { readableCourse } from '@/domain/records/readableCourse';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';

export interface CourseView {
  course: Course;
  /** Who takes it; he may be unknown. */
  member: FamilyMember | undefined;
  viewer: FamilyMember | undefined;
  mayManage: boolean;
}

/** Finds a course with what decides who may do what with it. Null for one that is gone, or never was. */
export function useCourse(id: string | undefined): CourseView | null {
  const stored = useKalvioStore(({ snapshot }) => snapshot.medications.find((other) => other.id === id));
  const { viewer, memberOf } = useViewer();
  if (!stored) return null;
  const course = readableCourse(stored);
  const member = memberOf(course.memberId);
  return { course, member, viewer, mayManage: canViewerMarkSlot(viewer, member) };
}
