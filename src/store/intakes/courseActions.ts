import { addDays, formatShortDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import { computeDailyConsumption } from '@/domain/cabinet/consumption';
import { findLinkedCabinetMedicine, reconcileCabinetActiveConsumers } from '@/domain/cabinet/links';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate } from '@/domain/intakes/slotMoment';
import { isCoursePrivateToOwner } from '@/domain/members/access';
import type { Course, CoursePendingUpdate, IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { pendingAfterEdit } from '@/domain/schedule/pendingAfterEdit';
import { newRecordId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import {
  accountKeyFor,
  canStoreViewerManageMember,
  isDateText,
  mutationOf,
  storeText,
} from '../storeHelpers';
import type { CourseActions } from '../storeState';
import { withFormerDose } from './formerDose';
import { consecutiveDates, planAfterEdit, planMissingSlots, planSlots } from './plannedSlots';
import { PLANNED_DAYS } from './rollingSlots';

/** A dose put off gives way to a new day of its course that is so near. */
const SAME_DOSE_DAYS = 3;

export function createCourseActions({
  get,
  set,
  storage,
  persistAndQueue,
  currentSessionEpoch,
}: StoreContext): CourseActions {
  /** The list may arrive after the account has changed. */
  async function refreshDrafts(accountId: string, epoch: number): Promise<boolean> {
    const drafts = await storage.listDrafts(accountId);
    if (epoch !== currentSessionEpoch()) return false;
    set({ drafts });
    return true;
  }

  return {
    async addCourse(input) {
      const { snapshot, showToast } = get();
      if (!canStoreViewerManageMember(get(), input.memberId)) {
        showToast(storeText('cabinet.noPermAddCourse'));
        return '';
      }

      const medicine = findLinkedCabinetMedicine(snapshot.cabinetMedicines, input);
      const course: Course = {
        ...input,
        id: newRecordId('course'),
        cabinetMedicineId: medicine?.id ?? null,
        remainingUnits: medicine ? getEffectiveCabinetRemaining(medicine) : input.remainingUnits,
        dailyConsumption: dailyConsumptionOf(input),
      };
      const now = { today: todayIso(), time: nowTimeHHmm() };
      const slots = planMissingSlots(course, consecutiveDates(now.today, PLANNED_DAYS), now);

      const next = withCourses({ ...snapshot, intakeSlots: [...snapshot.intakeSlots, ...slots] }, [
        ...snapshot.medications,
        course,
      ]);

      const mutation = mutationOf('medication', course.id, 'CREATE', { name: course.name });
      const isCurrent = await persistAndQueue(next, mutation);
      if (!isCurrent) return '';
      showToast(storeText('cabinet.courseAdded', { name: course.name }));
      return course.id;
    },

    async updateCourse(edited, { effectiveDateIso } = {}) {
      const { snapshot, showToast } = get();
      const stored = snapshot.medications.find((course) => course.id === edited.id);
      // Deleted meanwhile, perhaps on another device.
      if (!stored) return;
      const mayEdit = [stored, edited].every((course) => canStoreViewerManageMember(get(), course.memberId));
      if (!mayEdit) {
        showToast(storeText('cabinet.noPermEditCourse'));
        return;
      }

      const now = { today: todayIso(), time: nowTimeHHmm() };
      const hasRunBefore = (dateIso: string) =>
        snapshot.intakeSlots.some((slot) => slot.medicationId === stored.id && slot.dateIso < dateIso);
      const isLater = isDateText(effectiveDateIso) && effectiveDateIso > now.today;
      const effectiveFrom = isLater ? effectiveDateIso : now.today;
      const newEnd = edited.endDateIso !== stored.endDateIso && { endDateIso: edited.endDateIso };
      const course: Course = isLater
        ? { ...stored, pendingUpdate: { ...pendingUpdateOf(edited, effectiveFrom), ...newEnd } }
        : {
            ...edited,
            dailyConsumption: dailyConsumptionOf(edited),
            pendingUpdate: pendingAfterEdit(stored, edited),
            ...(hasRunBefore(now.today) && { planSinceIso: now.today }),
          };

      // What a former pending change planned is replaced as well.
      const formerlyFrom = stored.pendingUpdate?.effectiveDateIso || effectiveFrom;
      const replacedFrom = [formerlyFrom, effectiveFrom].sort()[0];
      const cutOff = [now.today, replacedFrom].sort()[1];
      const former = isLater ? undefined : { ...stored, pendingUpdate: pendingUpdateOf(edited, now.today) };
      const own = snapshot.intakeSlots.filter((slot) => slot.medicationId === course.id);
      const dates = consecutiveDates(now.today, PLANNED_DAYS).filter((dateIso) => dateIso >= cutOff);
      const isPlannedBy = (plan: Course, dateIso: string) => planSlots(plan, [dateIso], now, own).length > 0;
      const nextDayOf = (plan: Course) =>
        dates.find((dateIso) => isPlannedBy(plan, dateIso)) ?? addDays(now.today, PLANNED_DAYS);
      const nextDay = nextDayOf(course);
      const isDayBroughtIn = nextDay < nextDayOf(stored);
      // One put off from an earlier day stays, unless that day was moved to one still to come: a weekly dose is not due
      // twice within days. A day that comes no sooner than the next one did is that one, moved.
      const isReplaced = (slot: IntakeSlot) =>
        isStillToCome(slot, cutOff) &&
        (slot.dateIso >= cutOff ||
          (isDayBroughtIn &&
            !isPlannedBy(course, slot.dateIso) &&
            nextDay <= addDays(slotDate(slot), SAME_DOSE_DAYS)));
      const removed = own.filter(isReplaced);
      const kept = own.filter((slot) => !removed.includes(slot));
      const planned = planAfterEdit(course, dates, now, { kept, removed });
      const others = snapshot.intakeSlots.filter((slot) => slot.medicationId !== course.id);
      const intakeSlots = [...others, ...kept.map((slot) => withFormerDose(slot, former)), ...planned];
      const courses = snapshot.medications.map((other) => (other === stored ? course : other));
      const next = withCourses({ ...snapshot, intakeSlots }, courses);

      const { visibility } = course;
      const payload = visibility === stored.visibility ? {} : { visibility };
      const isCurrent = await persistAndQueue(next, mutationOf('medication', course.id, 'UPDATE', payload));
      if (isCurrent) showToast(storeText('cabinet.courseUpdated'));
    },

    async setCourseStatus(courseId, status, { autoResumeDateIso } = {}) {
      const { snapshot, showToast, ensureRollingSlotsAndAlarms } = get();
      const course = snapshot.medications.find(({ id }) => id === courseId);
      if (!course) return;
      if (!canStoreViewerManageMember(get(), course.memberId)) {
        showToast(storeText('cabinet.noPermManageCourse'));
        return;
      }

      const resumesOn = status === 'PAUSED' && isDateText(autoResumeDateIso) ? autoResumeDateIso : null;
      const isActive = status === 'ACTIVE';
      const changed = {
        ...course,
        status,
        autoResumeDateIso: resumesOn,
        ...(isActive && course.status !== 'ACTIVE' && { planSinceIso: todayIso(), resumedOnIso: todayIso() }),
      };
      const courses = snapshot.medications.map((other) => (other === course ? changed : other));
      const intakeSlots = isActive
        ? snapshot.intakeSlots
        : withoutOpenSlots(snapshot.intakeSlots, courseId, todayIso());
      const next = withCourses({ ...snapshot, intakeSlots }, courses);

      const epoch = currentSessionEpoch();
      const isCurrent = await persistAndQueue(next, mutationOf('medication', courseId, `STATUS_${status}`));
      if (!isCurrent) return;
      if (isActive) await ensureRollingSlotsAndAlarms(PLANNED_DAYS);
      if (epoch === currentSessionEpoch()) showToast(statusToast(changed));
    },

    async deleteCourse(courseId, { keepHistory = false } = {}) {
      const { snapshot, showToast } = get();
      const course = snapshot.medications.find(({ id }) => id === courseId);
      if (!course) return;
      if (!canStoreViewerManageMember(get(), course.memberId)) {
        showToast(storeText('cabinet.noPermDeleteCourse'));
        return;
      }

      // Only its course keeps an intake private: left behind, it would be sent to the family.
      const owner = snapshot.members.find(({ id }) => id === course.memberId);
      const keepsHistory = keepHistory && !isCoursePrivateToOwner(course, owner);
      const isHistory = ({ status }: IntakeSlot) => status === 'TAKEN' || status === 'MISSED';
      const intakeSlots = snapshot.intakeSlots.filter(
        (slot) => slot.medicationId !== courseId || (keepsHistory && isHistory(slot)),
      );
      const courses = snapshot.medications.filter((other) => other !== course);
      const next = withCourses({ ...snapshot, intakeSlots }, courses, courseId);

      const isCurrent = await persistAndQueue(next, mutationOf('medication', courseId, 'DELETE'));
      if (isCurrent) showToast(storeText('cabinet.courseDeleted', { name: course.name }));
    },

    async saveCourseDraft(title, formValues, draftId) {
      const epoch = currentSessionEpoch();
      const accountId = accountKeyFor(get());
      const draft = {
        draftId: draftId || newRecordId('draft'),
        accountId,
        title: title.trim() || tCore('defaults.courseDraft'),
        payloadJson: JSON.stringify(formValues),
        updatedAtMs: Date.now(),
      };
      await storage.saveDraft(draft);
      const isCurrent = await refreshDrafts(accountId, epoch);
      if (isCurrent) get().showToast(storeText('cabinet.draftSaved'));
      return draft.draftId;
    },

    async deleteCourseDraft(draftId) {
      const epoch = currentSessionEpoch();
      const accountId = accountKeyFor(get());
      await storage.deleteDraft(accountId, draftId);
      await refreshDrafts(accountId, epoch);
    },
  };
}

function dailyConsumptionOf({ schedule, unitsPerIntake, doseAmount }: Omit<Course, 'id'>): number | null {
  return computeDailyConsumption(schedule, unitsPerIntake, doseAmount) ?? null;
}

function pendingUpdateOf(edited: Course, effectiveDateIso: string): CoursePendingUpdate {
  const { doseAmount, unitsPerIntake, schedule, startDateIso } = edited;
  return { effectiveDateIso, doseAmount, unitsPerIntake, schedule, startDateIso };
}

/** The shared medicines tell the other devices which courses draw on them. */
function withCourses(
  snapshot: AppSnapshot,
  medications: Course[],
  droppedCourseId: string | null = null,
): AppSnapshot {
  const dropped = droppedCourseId ? new Set([droppedCourseId]) : null;
  return {
    ...snapshot,
    medications,
    cabinetMedicines: reconcileCabinetActiveConsumers(snapshot.cabinetMedicines, medications, null, dropped),
  };
}

/**
 * Leaves out the course's open intakes of the date and after it. One put off from an earlier day stays: should the course
 * go on at once, nothing would be planned in its place.
 */
function withoutOpenSlots(slots: readonly IntakeSlot[], courseId: string, fromIso: string): IntakeSlot[] {
  return slots.filter(
    (slot) => slot.medicationId !== courseId || !isOpenSlot(slot) || slot.dateIso < fromIso,
  );
}

function isStillToCome(slot: IntakeSlot, fromIso: string): boolean {
  return isOpenSlot(slot) && slotDate(slot) >= fromIso;
}

/** A course whose last day has passed by then does not go on: nobody is told that it would. */
function statusToast(course: Course): string {
  const { status, autoResumeDateIso: resumesOn } = course;
  const goesOn = courseStatusOn(course, resumesOn ?? todayIso()) === 'ACTIVE';
  switch (status) {
    case 'ACTIVE':
      return storeText(goesOn ? 'cabinet.courseResumed' : 'cabinet.courseCompleted');
    case 'PAUSED':
      return resumesOn && goesOn
        ? storeText('cabinet.coursePausedUntil', { date: formatShortDateLocalized(resumesOn) })
        : storeText('cabinet.coursePaused');
    case 'COMPLETED':
      return storeText('cabinet.courseCompleted');
    case 'ARCHIVED':
      return storeText('cabinet.courseArchived');
  }
}
