import type {
  Course,
  CoursePendingUpdate,
  ScheduleConfig,
  SlotDoses,
  TitrationStep,
} from '../records/course';
import { resolveCourseForDate } from './courseForDate';
import { stagesOf } from './scheduleFields';

/**
 * Gives the pending update of a course that is edited from now on; null when the edit takes it back.
 *
 * 1. New doses are taken back by an edit of the doses; where they stay as they are, new times by an edit of the times.
 * 2. What the update leaves alone follows the edit.
 * 3. Where a dose of one time of day would lose that time, the update is taken back as well.
 */
export function pendingAfterEdit(stored: Course, edited: Course): CoursePendingUpdate | null {
  const update = stored.pendingUpdate;
  if (!update) return null;
  const planned = resolveCourseForDate(stored, update.effectiveDateIso);
  const plans = changesBetween(stored, planned);
  const edits = changesBetween(stored, edited);
  if (!edits.doses && !edits.times) return update;
  if (plans.doses ? edits.doses : edits.times) return null;

  const { doseAmount, unitsPerIntake, schedule: dosed } = plans.doses ? planned : edited;
  const { schedule: timed, startDateIso } = plans.times ? planned : edited;
  const schedule = withDosesOf(timed, dosed);
  return schedule && { ...update, doseAmount, unitsPerIntake, schedule, startDateIso };
}

/** A dose that went along to another time is the same dose. */
function changesBetween(former: Course, next: Course): { doses: boolean; times: boolean } {
  const timesOf = ({ schedule, startDateIso }: Course) => {
    const fields = Object.entries({ ...schedule }).filter(([field]) => !(field in ownDosesOf(schedule)));
    return JSON.stringify([startDateIso, fields.sort()]);
  };
  const times = timesOf(former) !== timesOf(next);
  const dosesOf = ({ doseAmount, schedule }: Course) => {
    const { slotDoses = {}, titrationSteps } = ownDosesOf(schedule);
    const byTime = times ? Object.values(slotDoses) : Object.entries(slotDoses);
    return JSON.stringify([doseAmount, byTime.sort(), titrationSteps]);
  };
  return { doses: dosesOf(former) !== dosesOf(next), times };
}

function withDosesOf(timed: ScheduleConfig, dosed: ScheduleConfig): ScheduleConfig | null {
  if (timed?.kind !== 'DAILY' && timed?.kind !== 'COURSE') return timed;
  const own = ownDosesOf(dosed);
  const hasLostTime = Object.keys(own.slotDoses ?? {}).some((time) => !timed.times.includes(time));
  return hasLostTime ? null : { ...timed, ...own };
}

/** Stages, and doses by time of day. */
function ownDosesOf(schedule: ScheduleConfig): { slotDoses?: SlotDoses; titrationSteps: TitrationStep[] } {
  const own = schedule?.kind === 'DAILY' || schedule?.kind === 'COURSE' ? schedule : undefined;
  return { slotDoses: own?.slotDoses, titrationSteps: stagesOf(schedule) };
}
