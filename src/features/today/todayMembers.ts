import {
  hasAnyVisibleScheduleForViewer,
  isDependentMember,
  isSupervisedForViewer,
} from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { TodayQuickFilter } from '@/domain/records/todayFocus';

/** The family as the viewer may follow it. Every list keeps the family's order. */
export interface TodayMembers {
  /** Members whose schedule, or part of it, the viewer may see; the viewer is one of them. */
  visible: FamilyMember[];
  supervised: FamilyMember[];
  /** Adults who let the viewer see their intakes but mark them themselves. */
  viewOnly: FamilyMember[];
  /** Adults of whose intakes the viewer sees nothing. */
  hidden: FamilyMember[];
}

export function groupTodayMembers(
  viewer: FamilyMember | undefined,
  members: readonly FamilyMember[],
  courses: readonly Course[],
): TodayMembers {
  const groups: TodayMembers = { visible: [], supervised: [], viewOnly: [], hidden: [] };
  for (const member of members) {
    if (member.isArchived) continue;
    const isVisible = hasAnyVisibleScheduleForViewer(viewer, member, courses);
    if (isVisible) groups.visible.push(member);
    if (member.id === viewer?.id) continue;
    if (isVisible && isSupervisedForViewer(viewer, member)) groups.supervised.push(member);
    else if (!isDependentMember(member)) (isVisible ? groups.viewOnly : groups.hidden).push(member);
  }
  return groups;
}

/**
 * Gives the members whose day is shown.
 *
 * 1. The viewer alone, or one member, when the quick filter names them.
 * 2. Else the focus, also when the filter names a member who is no longer visible.
 */
export function shownMemberIds(
  filter: TodayQuickFilter,
  viewer: FamilyMember | undefined,
  focusMemberIds: readonly string[],
  visible: readonly FamilyMember[],
): ReadonlySet<string> {
  if (filter === 'ONLY_ME' && viewer) return new Set([viewer.id]);
  if (visible.some((member) => member.id === filter)) return new Set([filter]);
  return new Set(focusMemberIds);
}
