import { formatShortDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import { formatPacksCount } from '@/domain/cabinet/packs';
import { isOnlyPlanned } from '@/domain/intakes/openSlot';
import { slotDate } from '@/domain/intakes/slotMoment';
import { timeOfMark } from '@/domain/intakes/takenTime';
import type { IntakeSlot } from '@/domain/records/course';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { inBackground } from '../inBackground';
import type { StoreContext } from '../storeContext';
import {
  canStoreViewerManageMember,
  isDateText,
  mutationOf,
  resolveStoreViewer,
  storeText,
  wakingDayIso,
} from '../storeHelpers';
import type { IntakeActions } from '../storeState';
import { createAlarmTakes } from './alarmTakes';
import { asNeededRefusal, createAsNeededActions } from './asNeededActions';
import {
  drawIntakeUnits,
  findCourse,
  findSlot,
  type IntakeChange,
  replaceSlot,
  stockPayload,
  undoSkipped,
  undoTaken,
  unitsOfIntake,
} from './intakeChanges';
import { createSlotWindowActions } from './slotWindowActions';
import { withDayAsPlanned } from './surplusSlots';

export function createIntakeActions(store: StoreContext): IntakeActions {
  const { get, set, notifications, persistAndQueue, currentSessionEpoch, nextTakenAnimNonce } = store;

  function dismissNotificationsOf({ id, medicationId, dateIso, scheduledTimeIso }: IntakeSlot) {
    const planned = { medicationId, dateIso, ...(scheduledTimeIso && { scheduledTime: scheduledTimeIso }) };
    inBackground(() => notifications.dismissSlotNotifications(id, planned));
  }

  const { markTakenAtAlarm, applyPressedTakes } = createAlarmTakes(store);

  /**
   * Somebody else may have marked the same intake, and his mark stands: an undo means the answer given here. It says first
   * whose mark there is, and takes that back when pressed again.
   */
  const answeredHere = new Set<string>();

  return {
    markTakenAtAlarm,
    ensureSaved: store.ensureSaved,
    ...createSlotWindowActions(store, applyPressedTakes),
    ...createAsNeededActions(store),

    async markSlotTaken(slotId, { takenAtIso, actualDoseAmount, note } = {}) {
      const { snapshot, showToast } = get();
      const stored = findSlot(snapshot, slotId);
      if (!stored || stored.status === 'TAKEN') return;
      // Who takes something as needed after midnight, on last evening's page, takes it now.
      const isOfEvening = stored.dateIso === wakingDayIso() && stored.dateIso < todayIso();
      const isTakenNow = stored.status === 'PRN' && isOfEvening && (takenAtIso ?? '') <= nowTimeHHmm();
      const slot = isTakenNow ? { ...stored, dateIso: todayIso() } : stored;
      const course = findCourse(snapshot, slot.medicationId);
      if (!canStoreViewerManageMember(get(), slot.memberId || course?.memberId)) {
        showToast(storeText('intake.noPermMark'));
        return;
      }

      const time = takenAtIso === undefined || (isTakenNow && !takenAtIso) ? timeOfMark(slot) : takenAtIso;
      const refusal =
        course?.schedule?.kind === 'PRN' &&
        asNeededRefusal(snapshot, course, slot.dateIso, time ?? nowTimeHHmm());
      if (refusal) {
        showToast(refusal);
        return;
      }

      const dosed: IntakeSlot = {
        ...slot,
        // Kept with the intake, so that later changes of the course don't rewrite what was taken.
        actualDoseAmount: actualDoseAmount ?? (course ? resolveSlotDoseAmount(course, slot) : null),
      };
      const change = drawIntakeUnits(snapshot, course, unitsOfIntake(snapshot, course, dosed));
      const marked = replaceSlot(change.next, stored, {
        ...dosed,
        preTakenStatus: slot.status,
        status: 'TAKEN',
        takenAtIso: time,
        markedByMemberId: resolveStoreViewer(get())?.id ?? null,
        note: note ?? slot.note,
        deductedBatchId: change.stock.batchId,
        updatedAtEpochMs: Date.now(),
      });

      // A moved or skipped intake may have outlived its time, and now stands in for the new one.
      const next = isOnlyPlanned(slot) ? marked : withDayAsPlanned(marked, slot);

      const mutation = mutationOf('intake_slot', slotId, 'MARK_TAKEN', {
        takenAt: time,
        ...stockPayload(change, -1),
      });
      answeredHere.add(slotId);
      const isCurrent = await persistAndQueue(next, mutation);
      if (!isCurrent) return;
      set({ lastTakenAnimation: { slotId, nonce: nextTakenAnimNonce() } });
      dismissNotificationsOf(slot);
      const name = course?.name ?? tCore('defaults.intake').toLowerCase();
      showToast(takenToast(name, time ?? formatShortDateLocalized(slotDate(slot)), change), slotId);
    },

    async undoSlotTaken(slotId) {
      const { snapshot, showToast } = get();
      const slot = findSlot(snapshot, slotId);
      if (slot?.status !== 'TAKEN' && slot?.status !== 'MISSED') return;
      if (!canStoreViewerManageMember(get(), slot.memberId)) {
        showToast(storeText('intake.noPermUndo'));
        return;
      }
      if (slot.status === 'MISSED') {
        const next = withDayAsPlanned(undoSkipped(snapshot, slot), slot);
        const isCurrent = await persistAndQueue(next, mutationOf('intake_slot', slotId, 'UNDO_SKIP'));
        if (isCurrent) showToast(storeText('intake.skipUndone'));
        return;
      }
      const marker = snapshot.members.find(({ id }) => id === slot.markedByMemberId);
      const isOthers = marker && marker.id !== resolveStoreViewer(get())?.id;
      if (isOthers && answeredHere.delete(slotId)) {
        showToast(tCore('history.markedBy', { ns: 'report', name: marker.name }));
        return;
      }
      const change = undoTaken(snapshot, slot);
      const mutation = mutationOf('intake_slot', slotId, 'UNDO_TAKEN', stockPayload(change, 1));
      const isCurrent = await persistAndQueue(withDayAsPlanned(change.next, slot), mutation);
      if (isCurrent) showToast(storeText('intake.takeUndone'));
    },

    async skipSlot(slotId, skipReason, note) {
      const { snapshot, showToast } = get();
      const slot = findSlot(snapshot, slotId);
      // A taken intake has to be undone first, or its units stay deducted.
      if (!slot || slot.status === 'TAKEN') return;
      if (!canStoreViewerManageMember(get(), slot.memberId)) {
        showToast(storeText('intake.noPermSkip'));
        return;
      }

      const next = replaceSlot(snapshot, slot, {
        ...slot,
        preSkippedStatus: slot.status === 'MISSED' ? (slot.preSkippedStatus ?? 'DUE') : slot.status,
        status: 'MISSED',
        skipReason,
        note: note ?? slot.note,
        updatedAtEpochMs: Date.now(),
      });

      answeredHere.add(slotId);
      const mutation = mutationOf('intake_slot', slotId, 'SKIP', { reason: skipReason });
      const isCurrent = await persistAndQueue(next, mutation);
      if (!isCurrent) return;
      dismissNotificationsOf(slot);
      showToast(storeText('intake.markedSkipped'), slotId);
    },

    async rescheduleSlot(slotId, newTimeHHmm, newDateIso, decidedAtMs = Date.now()) {
      const { snapshot, showToast } = get();
      const slot = findSlot(snapshot, slotId);
      // "Snooze" may come late, from a notification that was left lying: a taken intake must not ring again.
      if (!slot || slot.status === 'TAKEN') return;
      if (!canStoreViewerManageMember(get(), slot.memberId)) {
        showToast(storeText('intake.noPermReschedule'));
        return;
      }

      const formerDate = slotDate(slot);
      const date = isDateText(newDateIso) ? newDateIso : formerDate;
      const next = replaceSlot(snapshot, slot, {
        ...slot,
        oneTimeOverrideDateIso: date === slot.dateIso ? null : date,
        oneTimeOverrideTimeIso: newTimeHHmm,
        status: 'SNOOZED',
        updatedAtEpochMs: decidedAtMs,
      });

      const payload = { newTimeHHmm, ...(isDateText(newDateIso) && { newDateIso }) };
      const isCurrent = await persistAndQueue(next, mutationOf('intake_slot', slotId, 'RESCHEDULE', payload));
      if (!isCurrent) return;
      dismissNotificationsOf(slot);
      showToast(
        date === formerDate
          ? storeText('intake.rescheduledTime', { time: newTimeHHmm })
          : storeText('intake.rescheduledWithDate', {
              date: formatShortDateLocalized(date),
              time: newTimeHHmm,
            }),
      );
    },

    async markBatchTaken(slotIds) {
      const { snapshot, showToast, markSlotTaken } = get();
      const epoch = currentSessionEpoch();
      const markable = slotIds.filter((slotId) => {
        const slot = findSlot(snapshot, slotId);
        return slot && slot.status !== 'TAKEN' && canStoreViewerManageMember(get(), slot.memberId);
      });
      if (markable.length === 0) {
        if (slotIds.length > 0) showToast(storeText('intake.noPermMarkBatch'));
        return;
      }

      // Each mark changes the state at once, so they build on each other, and one save writes them all.
      await Promise.all(markable.map((slotId) => markSlotTaken(slotId)));
      if (epoch !== currentSessionEpoch()) return;
      showToast(storeText('intake.markedBatchCount', { count: markable.length }));
    },
  };
}

function takenToast(name: string, time: string, { stock, wasAddedToShopping }: IntakeChange): string {
  if (!stock.finishedPack) {
    return storeText(wasAddedToShopping ? 'intake.markedWithShop' : 'intake.marked', { name, time });
  }
  if (stock.sealedPacksLeft > 0) {
    const packs = formatPacksCount(stock.sealedPacksLeft);
    return storeText('intake.packFinishedWithReserve', { name, packs });
  }
  return storeText(wasAddedToShopping ? 'intake.lastPackFinishedShop' : 'intake.lastPackFinished', { name });
}
