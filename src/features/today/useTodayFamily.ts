import { useMemo } from 'react';
import { resolveTodayFocusMemberIds } from '@/domain/members/access';
import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import { changeEach } from '@/domain/records/change';
import { readableCourse } from '@/domain/records/readableCourse';
import { identityOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useSteadyList } from './timeline/useSteadyList';
import { groupTodayMembers, shownMemberIds } from './todayMembers';

/*
 * The compiler takes calls that pass results on to one another for one unit, since each might change what it is given:
 * a course's new stock would then draw everything anew. `useMemo` keeps them apart.
 */

/** The family as Today shows it: who looks, whom he follows, and whose intakes the day holds. */
export function useTodayFamily() {
  const members = useKalvioStore((state) => state.snapshot.members);
  const storedCourses = useKalvioStore((state) => state.snapshot.medications);
  const memberNameDisplayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const me = useKalvioStore((state) => state.me);
  const session = useKalvioStore((state) => state.session);
  const todayFocus = useKalvioStore((state) => state.todayFocus);
  const todayQuickFilter = useKalvioStore((state) => state.todayQuickFilter);

  const medications = useMemo(() => changeEach(storedCourses, readableCourse), [storedCourses]);
  const currentUser = useMemo(
    () => resolveCurrentUserMember(members, identityOf({ me, session })),
    [members, me, session],
  );
  const membersById = useMemo(() => indexById(members), [members]);
  const medsById = useMemo(() => indexById(medications), [medications]);
  const groups = useMemo(
    () => groupTodayMembers(currentUser, members, medications),
    [currentUser, members, medications],
  );
  const visibleMembers = useSteadyList(groups.visible);
  const focusMemberIds = useSteadyList(
    useMemo(
      () => resolveTodayFocusMemberIds(currentUser, members, todayFocus, medications),
      [currentUser, members, todayFocus, medications],
    ),
  );
  return {
    members,
    medications,
    memberNameDisplayMode,
    todayQuickFilter,
    currentUser,
    membersById,
    medsById,
    activeMembers: useMemo(() => members.filter((member) => !member.isArchived), [members]),
    supervisedMembers: useSteadyList(groups.supervised),
    viewOnlyAdults: useSteadyList(groups.viewOnly),
    privateAdults: useSteadyList(groups.hidden),
    focusMemberIds,
    focusMembers: useMemo(
      () => focusMemberIds.flatMap((id) => membersById.get(id) ?? []),
      [focusMemberIds, membersById],
    ),
    shownMemberIds: useMemo(
      () => shownMemberIds(todayQuickFilter, currentUser, focusMemberIds, visibleMembers),
      [todayQuickFilter, currentUser, focusMemberIds, visibleMembers],
    ),
  };
}

export type TodayFamily = ReturnType<typeof useTodayFamily>;

function indexById<Item extends { id: string }>(items: readonly Item[]): Map<string, Item> {
  return new Map(items.map((item) => [item.id, item]));
}
