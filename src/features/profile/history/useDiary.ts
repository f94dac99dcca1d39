import { useTodayIso } from '@/core/useClock';
import { hasAnyVisibleScheduleForViewer } from '@/domain/members/access';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { type ById, groupByDay, type PeriodKey, selectEntries, summarize } from './diary';

/** The list ends here; the sums count everything. */
const MOST_LISTED = 80;

function byId<Item extends { id: string }>(items: readonly Item[]): ById<Item> {
  return new Map(items.map((item) => [item.id, item]));
}

/** The intakes of a period, of one member or of the whole family. */
export function useDiary(period: PeriodKey, memberId: string | null) {
  const members = useKalvioStore((state) => state.snapshot.members);
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const slots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const today = useTodayIso();
  const { viewer } = useViewer();

  const membersById = byId(members);
  const coursesById = byId(courses);
  const entries = selectEntries(slots, { coursesById, membersById, viewer }, { period, today, memberId });
  return {
    today,
    viewer,
    membersById,
    /** Those by whom the diary can be filtered. */
    shownMembers: members.filter((member) => hasAnyVisibleScheduleForViewer(viewer, member, courses)),
    entries,
    summary: summarize(entries),
    days: groupByDay(entries.slice(0, MOST_LISTED)),
  };
}

export type Diary = ReturnType<typeof useDiary>;
