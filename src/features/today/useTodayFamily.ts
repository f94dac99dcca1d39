import { resolveTodayFocusMemberIds } from '@/domain/access';
import { resolveCurrentUserMember } from '@/domain/memberIdentity';
import { identityOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { groupTodayMembers, shownMemberIds } from './todayMembers';

/** The family as Today shows it: who looks, whom he follows, and whose intakes the day holds. */
export function useTodayFamily() {
  const members = useKalvioStore((state) => state.snapshot.members);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const memberNameDisplayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const me = useKalvioStore((state) => state.me);
  const session = useKalvioStore((state) => state.session);
  const todayFocus = useKalvioStore((state) => state.todayFocus);
  const todayQuickFilter = useKalvioStore((state) => state.todayQuickFilter);

  const currentUser = resolveCurrentUserMember(members, identityOf({ me, session }));
  const membersById = indexById(members);
  const groups = groupTodayMembers(currentUser, members, medications);
  const focusMemberIds = resolveTodayFocusMemberIds(currentUser, members, todayFocus, medications);
  return {
    members,
    medications,
    memberNameDisplayMode,
    todayQuickFilter,
    currentUser,
    membersById,
    medsById: indexById(medications),
    activeMembers: members.filter((member) => !member.isArchived),
    groups,
    focusMemberIds,
    focusMembers: focusMemberIds.flatMap((id) => membersById.get(id) ?? []),
    shownMemberIds: shownMemberIds(todayQuickFilter, currentUser, focusMemberIds, groups.visible),
  };
}

export type TodayFamily = ReturnType<typeof useTodayFamily>;

function indexById<Item extends { id: string }>(items: readonly Item[]): Map<string, Item> {
  return new Map(items.map((item) => [item.id, item]));
}
