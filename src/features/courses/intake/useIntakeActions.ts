import { nowTimeHHmm, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { dateOfNewTime, snoozeTarget } from '@/domain/intakes/snoozeOffer';
import type { IntakeSlot } from '@/domain/records/course';
import { useSaving } from '@/shell/saving/useSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useLeaveScreen } from '../detail/useLeaveScreen';
import type { IntakeEntry } from './intakeEntry';

const SNOOZE_MINUTES = 30;

const store = useKalvioStore.getState;

/**
 * What can be done with an intake, one thing at a time. Each leaves the screen once it is saved, also when the store has
 * refused it.
 */
export function useIntakeActions(slot: IntakeSlot, entry: IntakeEntry, closeSheets: () => void) {
  const { t } = useAppTranslation('ui');
  const { busy, save } = useSaving(t('errorState.defaultTitle'));
  const leave = useLeaveScreen();
  const note = entry.note.trim() || undefined;

  const finish = (task: () => Promise<void>) =>
    save('intake', async () => {
      // A sheet would hide the word of a failure.
      await task().finally(closeSheets);
      leave();
    });

  return {
    busy,
    take: () =>
      finish(() =>
        store().markSlotTaken(slot.id, {
          takenAtIso: entry.takenAt || null,
          actualDoseAmount: entry.dose,
          note,
        }),
      ),
    undo: () => finish(() => store().undoSlotTaken(slot.id)),
    snooze: () =>
      finish(() => {
        const now = { dateIso: todayIso(), timeHHmm: nowTimeHHmm() };
        const { timeHHmm, dateIso } = snoozeTarget(slot, SNOOZE_MINUTES, now);
        return store().rescheduleSlot(slot.id, timeHHmm, dateIso);
      }),
    skip: () => finish(() => store().skipSlot(slot.id, entry.skipReason, note)),
    move: () =>
      finish(() => {
        const now = { dateIso: todayIso(), timeHHmm: nowTimeHHmm() };
        const { otherTime } = entry;
        return store().rescheduleSlot(slot.id, otherTime, dateOfNewTime(slot, otherTime, now));
      }),
  };
}
