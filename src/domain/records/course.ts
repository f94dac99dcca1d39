import type {
  CourseStatus,
  DosageUnit,
  MealRelation,
  MedicationForm,
  PauseStartMode,
  RecordVisibility,
  SkipReason,
  SlotStatus,
} from './enumerations';

export interface TitrationStep {
  doseAmount: number;
  /** Days, or cycles when `isCycles`. */
  durationValue: number;
  isCycles: boolean;
}

/** Dose amounts by time of day ("HH:mm"). */
export type SlotDoses = Record<string, number>;

export interface DailySchedule {
  kind: 'DAILY';
  /** ISO weekdays, 1 Monday to 7 Sunday. */
  daysOfWeek: number[];
  times: string[];
  titrationSteps?: TitrationStep[];
  slotDoses?: SlotDoses;
}

export interface EveryNDaysSchedule {
  kind: 'EVERY_N_DAYS';
  intervalDays: number;
  time: string;
  /** Replaces `time` when it holds at least one valid time. */
  times?: string[];
}

export interface EveryNHoursSchedule {
  kind: 'EVERY_N_HOURS';
  intervalHours: number;
  /** Time of the first intake on the course's first day: one chain runs on from it across midnights. */
  startTime: string;
}

export interface CycleSchedule {
  kind: 'COURSE';
  takeDays: number;
  pauseDays: number;
  /** Null: endless. */
  repeatCount: number | null;
  pauseStartMode: PauseStartMode;
  times: string[];
  titrationSteps: TitrationStep[];
  slotDoses?: SlotDoses;
}

export interface PrnSchedule {
  kind: 'PRN';
  maxPerDay: number;
  minIntervalHours: number;
  conditionNote?: string;
}

export type ScheduleConfig =
  DailySchedule | EveryNDaysSchedule | EveryNHoursSchedule | CycleSchedule | PrnSchedule;

/** A change of dose and schedule that holds for dates from `effectiveDateIso` on. */
export interface CoursePendingUpdate {
  effectiveDateIso: string;
  doseAmount: number;
  unitsPerIntake: number;
  schedule: ScheduleConfig;
  /** Absent: the course keeps its own. */
  startDateIso?: string;
  /** Absent: the course keeps its own. Null for a taper that is held from then on, and goes on. */
  endDateIso?: string | null;
}

/** One member's medication course. */
export interface Course {
  id: string;
  memberId: string;
  name: string;
  form: MedicationForm;
  doseAmount: number;
  doseUnit: DosageUnit;
  /** Stock units that one intake uses. */
  unitsPerIntake: number;
  mealRelation: MealRelation;
  schedule: ScheduleConfig;
  startDateIso: string;
  /** Null or absent: open-ended. */
  endDateIso?: string | null;
  /** Mirrors the linked cabinet medicine while there is one. */
  remainingUnits: number;
  packSize: number;
  dailyConsumption: number | null;
  status: CourseStatus;
  /** The day on which a paused course becomes active again. */
  autoResumeDateIso?: string | null;
  /** Since when it goes by this plan, after another one or a pause. Earlier days keep the intakes that they had. */
  planSinceIso?: string;
  /** The day on which somebody resumed it. It goes on at once, also where that day has not begun. */
  resumedOnIso?: string;
  pendingUpdate?: CoursePendingUpdate | null;
  inShoppingList: boolean;
  replenishedToday: boolean;
  cabinetMedicineId: string | null;
  overrideQuietHours?: boolean;
  /** Absent: the course follows its member's `intakeVisibility`. */
  visibility?: RecordVisibility;
}

/** One planned or logged intake. */
export interface IntakeSlot {
  id: string;
  medicationId: string;
  memberId: string;
  /** The planned date; moving an intake leaves it and sets the override. */
  dateIso: string;
  /** "HH:mm" despite its name; null for as-needed intakes. */
  scheduledTimeIso: string | null;
  status: SlotStatus;
  oneTimeOverrideDateIso?: string | null;
  /** "HH:mm". */
  oneTimeOverrideTimeIso?: string | null;
  /** Stays after an undo: an open intake that has it was taken back, which tells the other devices. */
  preTakenStatus?: SlotStatus | null;
  /** Null after an undo. That it is there at all tells the other devices that a skip was taken back. */
  preSkippedStatus?: SlotStatus | null;
  /** "HH:mm" despite its name: the time of day at which it was taken. */
  takenAtIso?: string | null;
  markedByMemberId?: string | null;
  /** What was taken, or what was planned on a day before the course's doses were changed. */
  actualDoseAmount?: number | null;
  deductedBatchId?: string | null;
  skipReason?: SkipReason | null;
  note?: string | null;
  /** Of an intake that is only planned: when an edit of its course kept it knowingly, beside a taken one like it. */
  updatedAtEpochMs?: number;
}
