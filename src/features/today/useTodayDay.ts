import { useMemo } from 'react';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { calculateDayProgress } from '@/domain/intakes/dayProgress';
import { asNeededDateOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import {
  findNextSlot,
  groupDaySlots,
  listDayCareEvents,
  listDaySlots,
  listNearSlots,
  listPrnCourses,
} from './todayDay';
import type { TodayFamily } from './useTodayFamily';

/** The chosen day as the members shown have it. `useMemo` stands here for the same reason as in `useTodayFamily`. */
export function useTodayDay({
  currentUser,
  shownMemberIds,
  medications,
  medsById,
  membersById,
}: TodayFamily) {
  const selectedDateIso = useKalvioStore((state) => state.selectedDateIso);
  const selectedDateChosenOnIso = useKalvioStore((state) => state.selectedDateChosenOnIso);
  const intakeSlots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const today = useTodayIso();
  const nowTime = useNowTimeHHmm();

  const prnDateIso = asNeededDateOf({ selectedDateIso, selectedDateChosenOnIso }, today);
  const nearSlots = useMemo(
    () => listNearSlots(intakeSlots, selectedDateIso, prnDateIso),
    [intakeSlots, selectedDateIso, prnDateIso],
  );
  const audience = useMemo(
    () => ({ currentUser, shownMemberIds, medsById, membersById }),
    [currentUser, shownMemberIds, medsById, membersById],
  );
  const daySlots = useMemo(
    () => listDaySlots(nearSlots, selectedDateIso, audience),
    [nearSlots, selectedDateIso, audience],
  );
  const progress = useMemo(
    () => calculateDayProgress(daySlots, medsById, nowTime, selectedDateIso, today),
    [daySlots, medsById, nowTime, selectedDateIso, today],
  );
  return {
    selectedDateIso,
    today,
    nowTime,
    nearSlots,
    daySlots,
    grouped: useMemo(() => groupDaySlots(daySlots), [daySlots]),
    prnCourses: useMemo(
      () => listPrnCourses(medications, prnDateIso, today, audience),
      [medications, prnDateIso, today, audience],
    ),
    prnDateIso,
    dayCareEvents: useMemo(
      () => listDayCareEvents(careEvents, selectedDateIso, today, shownMemberIds),
      [careEvents, selectedDateIso, today, shownMemberIds],
    ),
    progress,
    nextSlot: findNextSlot(daySlots, progress),
  };
}

export type TodayDay = ReturnType<typeof useTodayDay>;
