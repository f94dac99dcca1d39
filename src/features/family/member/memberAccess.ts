import {
  canUserCareForDependent,
  canViewerMarkSlot,
  canViewerSeeCourse,
  hasAnyVisibleScheduleForViewer,
  isDependentMember,
} from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';

/** What the viewer sees on a member's page, and may do there. */
export interface MemberAccess {
  isOrganizerViewer: boolean;
  /** The viewer looks at himself. */
  isSelfView: boolean;
  isDependent: boolean;
  canSeeSchedule: boolean;
  visibleCourses: Course[];
  canEditProfile: boolean;
  canAddCourse: boolean;
  offersDeviceInvite: boolean;
  canArchive: boolean;
}

export function memberAccess(
  viewer: FamilyMember | undefined,
  member: FamilyMember,
  courses: readonly Course[],
): MemberAccess {
  const isOrganizerViewer = viewer?.role === 'ORGANIZER';
  const isSelfView = viewer?.id === member.id;
  const isDependent = isDependentMember(member);
  const canSeeSchedule = hasAnyVisibleScheduleForViewer(viewer, member, courses);
  const isOtherOfOrganizer = isOrganizerViewer && !isSelfView;
  return {
    isOrganizerViewer,
    isSelfView,
    isDependent,
    canSeeSchedule,
    visibleCourses: canSeeSchedule
      ? courses.filter(
          (course) =>
            course.memberId === member.id &&
            course.status !== 'ARCHIVED' &&
            canViewerSeeCourse(viewer, course, member),
        )
      : [],
    canEditProfile:
      isOrganizerViewer || isSelfView || (viewer !== undefined && canUserCareForDependent(viewer, member)),
    canAddCourse: canViewerMarkSlot(viewer, member),
    offersDeviceInvite: isOtherOfOrganizer && !isDependent && !member.accountUserId,
    canArchive: isOtherOfOrganizer && member.role !== 'ORGANIZER',
  };
}
