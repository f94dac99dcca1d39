import {
  canUserCareForDependent,
  canViewerMarkSlot,
  canViewerSeeCourse,
  hasAnyVisibleScheduleForViewer,
  isDependentMember,
} from '@/domain/members/access';
import { isUnbound } from '@/domain/members/accountBinding';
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
  /** With a device of his own, he is reminded on that alone: nobody is until he has an account. */
  isYetToJoin: boolean;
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
  const isYetToJoin = isOtherOfOrganizer && isUnbound(member);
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
    isYetToJoin,
    offersDeviceInvite: isYetToJoin && !isDependent,
    canArchive: isOtherOfOrganizer && member.role !== 'ORGANIZER',
  };
}
