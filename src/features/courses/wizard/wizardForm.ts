import type { TitrationStep } from '@/domain/records/course';
import type {
  DosageUnit,
  MealRelation,
  MedicationForm,
  PauseStartMode,
  RecordVisibility,
  StorageCondition,
} from '@/domain/records/enumerations';
import type { ScheduleMode } from './scheduleModes';

export const STEP_KEYS = [
  'who',
  'med',
  'form',
  'schedule',
  'dose',
  'duration',
  'cycle',
  'titration',
  'stock',
  'review',
] as const;
export type StepKey = (typeof STEP_KEYS)[number];

/** Days, or a length without a number. In the order in which they are offered. */
export const DURATION_PRESETS = ['forever', '5', '7', '10', '14', '30', '90', 'custom'] as const;
export type DurationPreset = (typeof DURATION_PRESETS)[number];

export interface WizardStage extends TitrationStep {
  /** The user has set its dose. Any other stage follows the course's dose. */
  isDoseChosen?: boolean;
  /** As it was typed, like the form's own. */
  doseText?: string | null;
}

/** How the course repeats, but for its times. */
export interface ScheduleFields {
  scheduleMode: ScheduleMode;
  daysOfWeek: number[];
  intervalDays: string;
  intervalHours: string;
  takeDays: string;
  pauseDays: string;
  /** Null: cycles without end. */
  repeatCount: number | null;
  pauseStartMode: PauseStartMode;
  prnMinHours: string;
  prnMaxPerDay: string;
  prnCondition: string;
  /** Also while the schedule has no stages: `stagesOf` gives those that count. */
  titrationEnabled: boolean;
  titrationSteps: WizardStage[];
}

/** What the form's medicine has filled in, in place of what: see `filledIn.ts`. */
export interface FilledIn {
  name: string;
  filled: Partial<WizardForm>;
  replaced: Partial<WizardForm>;
}

/**
 * Everything that the wizard asks for, as entered: numbers that are typed stay texts. A draft holds it under the same
 * names, so renaming a member loses it from the drafts that people have.
 */
export interface WizardForm extends ScheduleFields {
  stepKey: StepKey;
  memberId: string;
  courseVisibility: RecordVisibility;
  /** Of the user's hidden medicines the one whose course he has chosen to show all the same. */
  shownMedicineId: string | null;
  cabinetMedicineId: string | null;
  /** The linked medicine's own details are being changed, so their steps are there. */
  editLinkedMedDetails: boolean;
  name: string;
  /** Null while all values are the usual or the user's own. */
  filledIn: FilledIn | null;
  form: MedicationForm;
  doseUnit: DosageUnit;
  timesText: string;
  /** While `doseText` is no possible dose, the last one that was. */
  doseAmount: number;
  /** Null when the dose was not typed. */
  doseText: string | null;
  mealRelation: MealRelation;
  startDateIso: string;
  durationPreset: DurationPreset;
  /** By the user. Until then the stages count as well: see `durationPresetOf`. */
  isDurationChosen: boolean;
  customDurationDays: string;
  remainingUnits: string;
  packSize: string;
  autoAddToCabinet: boolean;
  /** Empty for none. */
  cabinetExpiryIso: string;
  cabinetStorage: StorageCondition;
  // What the scanner read from the pack. It goes into the cabinet's new medicine as it is.
  cabinetGtin: string;
  cabinetBatch: string;
  cabinetStrength: string;
  cabinetComposition: string;
  cabinetInn: string;
  cabinetManufacturer: string;
  cabinetPhotoUrl: string;
  overrideQuietHours: boolean;
}
