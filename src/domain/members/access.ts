import { ownersOf } from '../cabinet/ownership';
import type { CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import { INTAKE_VISIBILITIES, type IntakeVisibility, type MemberRole } from '../records/enumerations';
import { createLabelGetter, createLiveLabelMap } from '../records/labels';
import type { FamilyMember } from '../records/member';
import { type FamilySettings, resolveFamilySettings } from '../records/settings';
import type { TodayFocusConfig } from '../records/todayFocus';
import { isUnbound } from './accountBinding';

/**
 * Who in a family may see, mark, remind or edit what. The viewer is the member that this device's user is;
 * there is none only where the family has no members, and such a device is trusted like a single user.
 *
 * Members are compared by id alone. A course's owner is the member who takes it.
 */

type Maybe<T> = T | null | undefined;

export const NO_DEVICE_ROLES: readonly MemberRole[] = ['CHILD_NO_DEVICE', 'ADULT_NO_DEVICE', 'PET_NO_DEVICE'];

export function isSaidToHaveNoDevice({ hasOwnDevice, role }: FamilyMember): boolean {
  return hasOwnDevice === false || NO_DEVICE_ROLES.includes(role);
}

/**
 * Others care for a dependent member. Anyone without a device is one, the organizer included; but nobody who has an
 * account, whatever his role says, or whoever gives the roles could open what he keeps private.
 */
export function isDependentMember(member: FamilyMember): boolean {
  return isSaidToHaveNoDevice(member) && isUnbound(member);
}

export function getEffectiveMemberVisibility(member: FamilyMember): IntakeVisibility {
  return isDependentMember(member) ? 'FAMILY_SUPERVISED' : (member.intakeVisibility ?? 'FAMILY_VIEW');
}

/** The organizer cares for every dependent; besides him the caregivers named, or else every helper. */
export function canUserCareForDependent(user: FamilyMember, member: FamilyMember): boolean {
  if (!isDependentMember(member)) return false;
  if (user.role === 'ORGANIZER') return true;
  if (member.caregiverMemberIds?.length) return member.caregiverMemberIds.includes(user.id);
  return user.role === 'HELPER';
}

/** Whether the viewer watches over the member's intakes. Who chose to be supervised is so by everyone. */
export function isSupervisedForViewer(viewer: Maybe<FamilyMember>, member: FamilyMember): boolean {
  if (!viewer || viewer.id === member.id || member.isArchived) return false;
  if (isDependentMember(member)) return canUserCareForDependent(viewer, member);
  return member.intakeVisibility === 'FAMILY_SUPERVISED';
}

export function canViewerSeeMemberIntakes(viewer: Maybe<FamilyMember>, member: FamilyMember): boolean {
  return !viewer || viewer.id === member.id || getEffectiveMemberVisibility(member) !== 'PRIVATE';
}

/** A course's own visibility wins over its owner's; nothing about a dependent is private. */
export function isCoursePrivateToOwner(course: Course, owner?: Maybe<FamilyMember>): boolean {
  if (owner && isDependentMember(owner)) return false;
  if (course.visibility === 'PRIVATE') return true;
  if (course.visibility === 'SHARED') return false;
  return owner?.intakeVisibility === 'PRIVATE';
}

export function canViewerSeeCourse(
  viewer: Maybe<FamilyMember>,
  course: Maybe<Course>,
  owner?: Maybe<FamilyMember>,
): boolean {
  if (!viewer) return true;
  if (!course) return !!owner && canViewerSeeMemberIntakes(viewer, owner);
  return course.memberId === viewer.id || !isCoursePrivateToOwner(course, owner);
}

/** Whether anything of the member's schedule may be shown: one shared course is enough. */
export function hasAnyVisibleScheduleForViewer(
  viewer: Maybe<FamilyMember>,
  member: FamilyMember,
  courses: readonly Course[],
): boolean {
  if (member.isArchived) return false;
  if (canViewerSeeMemberIntakes(viewer, member)) return true;
  return courses.some(
    (course) =>
      course.memberId === member.id &&
      course.status !== 'ARCHIVED' &&
      canViewerSeeCourse(viewer, course, member),
  );
}

export function canViewerSeeCabinetMedicine(viewer: Maybe<FamilyMember>, medicine: CabinetMedicine): boolean {
  return medicine.visibility !== 'PRIVATE' || !viewer || ownsPrivateMedicine(viewer, medicine);
}

/**
 * Whether the viewer may change a medicine and its stock, or add one when `medicine` is null. A private
 * medicine belongs to its owner alone, whatever the family's policy, and the organizer's role opens it to
 * nobody.
 */
export function canViewerEditCabinetMedicine(
  viewer: Maybe<FamilyMember>,
  medicine: Maybe<CabinetMedicine>,
  settings?: Maybe<Partial<FamilySettings>>,
): boolean {
  if (!viewer) return true;
  if (medicine?.visibility === 'PRIVATE') return ownsPrivateMedicine(viewer, medicine);
  if (resolveFamilySettings(settings).cabinetEditPolicy === 'ORGANIZER_AND_HELPERS') {
    return viewer.role === 'ORGANIZER' || viewer.role === 'HELPER';
  }
  return !isDependentMember(viewer);
}

/**
 * Whether the viewer may act for the member: mark, undo, skip or move intakes, and manage courses, care
 * events and weights. Nobody acts for another member who has a device, not even the organizer.
 */
export function canViewerMarkSlot(viewer: Maybe<FamilyMember>, member: Maybe<FamilyMember>): boolean {
  return !viewer || !member || viewer.id === member.id || canUserCareForDependent(viewer, member);
}

/** Whether the viewer may send a reminder to the member's own device. */
export function canViewerRemindTarget(
  viewer: Maybe<FamilyMember>,
  target: Maybe<FamilyMember>,
  courses: readonly Course[] = [],
): boolean {
  if (!viewer || !target || viewer.id === target.id || isDependentMember(target)) return false;
  return hasAnyVisibleScheduleForViewer(viewer, target, courses);
}

/** Gives the members whose intakes Today shows, the viewer always first. */
export function resolveTodayFocusMemberIds(
  viewer: Maybe<FamilyMember>,
  members: readonly FamilyMember[],
  focus: TodayFocusConfig,
  courses: readonly Course[] = [],
): string[] {
  const candidates = members.filter((member) => !member.isArchived);
  if (!viewer) return candidates.map((member) => member.id);
  if (focus.preset === 'ONLY_ME') return [viewer.id];

  const visible = candidates.filter((member) => hasAnyVisibleScheduleForViewer(viewer, member, courses));
  if (focus.preset === 'MY_CARE') {
    const supervised = visible.filter((member) => isSupervisedForViewer(viewer, member));
    return [viewer.id, ...supervised.map((member) => member.id)];
  }
  const visibleIds = new Set(visible.map((member) => member.id));
  const chosen = (focus.customMemberIds ?? []).filter((id) => visibleIds.has(id));
  return [...new Set([viewer.id, ...chosen])];
}

export const MEMBER_VISIBILITY_LABELS = createLiveLabelMap(INTAKE_VISIBILITIES, 'labels.visibility');
export const getMemberVisibilityLabel = createLabelGetter<IntakeVisibility>('labels.visibility');

/** Records name the owner in one field or in a list; a private medicine that names nobody is everyone's. */
function ownsPrivateMedicine(viewer: FamilyMember, medicine: CabinetMedicine): boolean {
  if (medicine.privateOwnerMemberId) return medicine.privateOwnerMemberId === viewer.id;
  const owners = ownersOf(medicine);
  return owners.length === 0 || owners.includes(viewer.id);
}
