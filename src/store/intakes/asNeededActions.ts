import { addDays, nowTimeHHmm, todayIso } from '@/core/dates';
import { evaluatePrnAvailability, type PrnAvailability } from '@/domain/intakes/asNeeded';
import { timeOfMark } from '@/domain/intakes/takenTime';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { newRecordId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import {
  asNeededDateOf,
  canStoreViewerManageMember,
  mutationOf,
  resolveStoreViewer,
  storeText,
} from '../storeHelpers';
import type { IntakeActions } from '../storeState';
import { drawIntakeUnits, findCourse, stockPayload, unitsOfIntake } from './intakeChanges';

export function createAsNeededActions({
  get,
  persistAndQueue,
}: StoreContext): Pick<IntakeActions, 'logPrnIntake'> {
  return {
    async logPrnIntake(courseId, note, { force = false } = {}) {
      const { snapshot, showToast } = get();
      const course = findCourse(snapshot, courseId);
      if (!course) return false;
      if (!canStoreViewerManageMember(get(), course.memberId)) {
        showToast(storeText('intake.noPermMark'));
        return false;
      }
      const dateIso = asNeededDateOf(get(), todayIso());
      const time = nowTimeHHmm();
      const refusal = force ? futureRefusal(dateIso) : asNeededRefusal(snapshot, course, dateIso, time);
      if (refusal) {
        showToast(refusal);
        return false;
      }

      const planned: IntakeSlot = {
        id: newRecordId('prn'),
        medicationId: course.id,
        memberId: course.memberId,
        dateIso,
        scheduledTimeIso: null,
        status: 'TAKEN',
      };
      const dosed = { ...planned, actualDoseAmount: resolveSlotDoseAmount(course, planned) };
      const change = drawIntakeUnits(snapshot, course, unitsOfIntake(snapshot, course, dosed));
      const logged: IntakeSlot = {
        ...dosed,
        takenAtIso: timeOfMark(planned),
        markedByMemberId: resolveStoreViewer(get())?.id ?? null,
        note: note ?? null,
        deductedBatchId: change.stock.batchId,
        updatedAtEpochMs: Date.now(),
      };

      const isCurrent = await persistAndQueue(
        { ...change.next, intakeSlots: [...snapshot.intakeSlots, logged] },
        mutationOf('intake_slot', logged.id, 'MARK_TAKEN', { prn: true, ...stockPayload(change, -1) }),
      );
      if (isCurrent) {
        const key = change.wasAddedToShopping ? 'intake.prnMarkedWithShop' : 'intake.prnMarked';
        showToast(storeText(key, { name: course.name }));
      }
      return isCurrent;
    },
  };
}

/**
 * Says why an as-needed intake cannot be logged for the date and time; null when it can. One of today has to be allowed
 * now as well, or another time than the present one would get round the shortest gap.
 */
export function asNeededRefusal(
  { intakeSlots }: AppSnapshot,
  course: Course,
  dateIso: string,
  time: string,
): string | null {
  const slotsOf = (date: string) => intakeSlots.filter((slot) => slot.dateIso === date);
  const refused = (dateIso === todayIso() ? [nowTimeHHmm(), time] : [time])
    .map((at) => evaluatePrnAvailability(course, slotsOf(dateIso), at, slotsOf(addDays(dateIso, -1))))
    .find(({ allowedNow }) => !allowedNow);
  return futureRefusal(dateIso) ?? (refused ? refusalToast(course.name, refused) : null);
}

function futureRefusal(dateIso: string): string | null {
  return dateIso > todayIso() ? storeText('intake.prnFutureForbidden') : null;
}

function refusalToast(name: string, availability: PrnAvailability): string {
  const { reachedDailyLimit, takenToday: taken, maxPerDay: max, nextAllowedTime: time } = availability;
  if (reachedDailyLimit) return storeText('intake.prnDailyLimit', { taken, max, name });
  return time === null
    ? storeText('intake.prnTooEarlyNoTime', { name })
    : storeText('intake.prnTooEarly', { name, time });
}
