import { todayIso } from '@/core/dates';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { isRemindedOf } from '@/notifications/whoIsReminded';
import { resolveStoreViewer } from '@/store/storeHelpers';
import type { StoreState } from '@/store/storeState';

/**
 * Names what the user is reminded of now, and will not be in another family: all but his own courses. Each line begins
 * with whose it is.
 */
export function findWhatStaysBehind(state: Pick<StoreState, 'snapshot' | 'session' | 'me'>): string[] {
  const viewer = resolveStoreViewer(state);
  if (!viewer) return [];
  const { members, medications, careEvents } = state.snapshot;
  const today = todayIso();
  const courses = medications.filter(
    (course) => course.memberId !== viewer.id && ['ACTIVE', 'PAUSED'].includes(courseStatusOn(course, today)),
  );
  const events = careEvents.filter(({ status, dateIso }) => status === 'SCHEDULED' && dateIso >= today);
  return members.flatMap((member) => {
    const titles = [
      ...courses.filter(({ memberId }) => memberId === member.id && isRemindedOf(viewer, member)),
      ...events.filter(
        (event) => event.memberId === member.id && isRemindedOf(viewer, member, event.responsibleId),
      ),
    ].map((record) => ('title' in record ? record.title : record.name));
    return titles.length > 0 ? [`${member.name}: ${titles.join(', ')}`] : [];
  });
}
