import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { calculateDayProgress } from '@/domain/dayProgress';
import { asNeededDateOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { findNextSlot, groupDaySlots, listDayCareEvents, listDaySlots, listPrnCourses } from './todayDay';
import type { TodayFamily } from './useTodayFamily';

/** The chosen day as the members shown have it. */
export function useTodayDay(family: TodayFamily) {
  const selectedDateIso = useKalvioStore((state) => state.selectedDateIso);
  const selectedDateChosenOnIso = useKalvioStore((state) => state.selectedDateChosenOnIso);
  const intakeSlots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const today = useTodayIso();
  const nowTime = useNowTimeHHmm();

  const { currentUser, shownMemberIds, medsById, membersById, medications } = family;
  const audience = { currentUser, shownMemberIds, medsById, membersById };
  const daySlots = listDaySlots(intakeSlots, selectedDateIso, audience);
  const progress = calculateDayProgress(daySlots, medsById, nowTime, selectedDateIso, today);
  return {
    selectedDateIso,
    today,
    nowTime,
    intakeSlots,
    daySlots,
    grouped: groupDaySlots(daySlots),
    prnCourses: listPrnCourses(medications, audience),
    prnDateIso: asNeededDateOf({ selectedDateIso, selectedDateChosenOnIso }, today),
    dayCareEvents: listDayCareEvents(careEvents, selectedDateIso, today, shownMemberIds),
    progress,
    nextSlot: findNextSlot(daySlots, progress),
  };
}

export type TodayDay = ReturnType<typeof useTodayDay>;
