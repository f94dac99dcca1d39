import { nowTimeHHmm, todayIso } from '@/core/dates';
import { isChangeDue, isPlanOf, resumeWhenDue } from '@/domain/schedule/courseForDate';
import type { StoreContext } from '../storeContext';
import { accountKeyFor, mutationOf } from '../storeHelpers';
import type { IntakeActions } from '../storeState';
import { withDaysLeftOut } from './daysLeftOut';
import { groupSlotsByCourse, planMissingSlots } from './plannedSlots';
import { extendSnapshotRollingSlots, PLANNED_DAYS } from './rollingSlots';

type SlotWindowActions = Pick<IntakeActions, 'ensureRollingSlotsAndAlarms' | 'ensureSlotsForDate'>;

export function createSlotWindowActions(
  store: StoreContext,
  applyPressedTakes: () => Promise<void>,
): SlotWindowActions {
  const { get, set, persistAndQueue, persistLatestStateSerialized } = store;
  const { syncLocalAlarmsForState, currentSessionEpoch } = store;

  return {
    async ensureRollingSlotsAndAlarms(days = PLANNED_DAYS) {
      // What was taken while the app was closed goes by the course as it was on that day.
      if (get().snapshot.medications.some((course) => isChangeDue(course, todayIso())))
        await applyPressedTakes();
      const { authMode, snapshot } = get();
      if (authMode === 'unauthenticated') return;
      const sinceLast = authMode === 'local-only' ? withDaysLeftOut(store) : snapshot;
      const rolled = extendSnapshotRollingSlots(sinceLast, todayIso(), days);

      const { changedCourseIds, resumedCount, promotedCount } = rolled;
      if (changedCourseIds.length > 0) {
        const queue = (courseId: string) =>
          persistAndQueue(
            rolled.snapshot,
            mutationOf('medication', courseId, 'UPDATE', { resumedCount, promotedCount }),
          );
        // Without waiting in between: an intake marked meanwhile would be open again.
        await Promise.all(changedCourseIds.map(queue));
        return;
      }

      if (rolled.snapshot !== snapshot) {
        const epoch = currentSessionEpoch();
        set({ snapshot: rolled.snapshot });
        // The next save writes them as well, and the next start plans them anew.
        await persistLatestStateSerialized(epoch, accountKeyFor(get())).catch(() => {});
        if (epoch !== currentSessionEpoch()) return;
      }
      syncLocalAlarmsForState(get().snapshot);
    },

    ensureSlotsForDate(dateIso) {
      const { snapshot } = get();
      const now = { today: todayIso(), time: nowTimeHHmm() };
      const slotsByCourse = groupSlotsByCourse(snapshot.intakeSlots);
      const missing = snapshot.medications
        // A pause may have ended while the app was in the background, and an alarm of the first intake be answered.
        .map((course) => resumeWhenDue(course, now.today))
        .filter((course) => course.status === 'ACTIVE' && isPlanOf(course, dateIso))
        .flatMap((course) => planMissingSlots(course, [dateIso], now, slotsByCourse.get(course.id)));
      if (missing.length > 0) {
        set({ snapshot: { ...snapshot, intakeSlots: [...snapshot.intakeSlots, ...missing] } });
      }
    },
  };
}
