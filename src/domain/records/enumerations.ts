// The enumerations of the family records. Each list gives the values in the order in which screens offer them.

export const MEMBER_ROLES = [
  'ORGANIZER',
  'HELPER',
  'MEMBER_WITH_DEVICE',
  'ADULT_NO_DEVICE',
  'CHILD_NO_DEVICE',
  'PET_NO_DEVICE',
] as const;
export type MemberRole = (typeof MEMBER_ROLES)[number];

export const INTAKE_VISIBILITIES = ['PRIVATE', 'FAMILY_VIEW', 'FAMILY_SUPERVISED'] as const;
export type IntakeVisibility = (typeof INTAKE_VISIBILITIES)[number];

export type RecordVisibility = 'PRIVATE' | 'SHARED';

export const SLOT_STATUSES = ['UPCOMING', 'DUE', 'SNOOZED', 'TAKEN', 'MISSED', 'PRN'] as const;
/** MISSED is an intake that was skipped; PRN the day's placeholder of an as-needed course. */
export type SlotStatus = (typeof SLOT_STATUSES)[number];

export const COURSE_STATUSES = ['ACTIVE', 'PAUSED', 'COMPLETED', 'ARCHIVED'] as const;
export type CourseStatus = (typeof COURSE_STATUSES)[number];

export const SCHEDULE_KINDS = ['DAILY', 'EVERY_N_DAYS', 'EVERY_N_HOURS', 'COURSE', 'PRN'] as const;
export type ScheduleKind = (typeof SCHEDULE_KINDS)[number];

export const MEDICATION_FORMS = [
  'TABLET',
  'CAPSULE',
  'SYRUP',
  'DROPS',
  'SPRAY',
  'INHALER',
  'INJECTION',
  'OINTMENT',
  'CREAM',
  'GEL',
  'POWDER',
  'SOLUTION',
  'PATCH',
  'SUPPOSITORY',
  'VITAMINS',
  'CONSUMABLE',
] as const;
export type MedicationForm = (typeof MEDICATION_FORMS)[number];

export const DOSAGE_UNITS = [
  'MG',
  'MCG',
  'G',
  'TABLET',
  'CAPSULE',
  'DROP',
  'ML',
  'SPRAY',
  'DOSE',
  'APPLICATION',
  'SPOON',
  'UNIT',
] as const;
export type DosageUnit = (typeof DOSAGE_UNITS)[number];

export const MEAL_RELATIONS = ['BEFORE_MEAL', 'WITH_MEAL', 'AFTER_MEAL', 'ANYTIME'] as const;
export type MealRelation = (typeof MEAL_RELATIONS)[number];

export const CARE_EVENT_TYPES = [
  'PROCEDURE',
  'VET_VISIT',
  'DOCTOR_VISIT',
  'FLEA_TICK',
  'DEWORMING',
  'VACCINATION',
  'LAB_TEST',
] as const;
export type CareEventType = (typeof CARE_EVENT_TYPES)[number];

export type CareEventStatus = 'SCHEDULED' | 'DONE';

export const STORAGE_CONDITIONS = ['ROOM', 'FRIDGE_2_8', 'DARK_DRY'] as const;
export type StorageCondition = (typeof STORAGE_CONDITIONS)[number];

export const SKIP_REASONS = ['FORGOT', 'FELT_UNWELL', 'OUT_OF_STOCK', 'OTHER'] as const;
export type SkipReason = (typeof SKIP_REASONS)[number];

export const MEMBER_NAME_DISPLAY_MODES = ['FULL', 'FIRST_NAME', 'INITIALS', 'AVATAR_ONLY'] as const;
export type MemberNameDisplayMode = (typeof MEMBER_NAME_DISPLAY_MODES)[number];

export type PauseStartMode = 'FROM_PLANNED_CYCLE_END' | 'FROM_ACTUAL_INTAKE';
export type PackAccountingMode = 'UNITS' | 'WHOLE_PACKS';
export type PackStatus = 'SEALED' | 'ACTIVE' | 'FINISHED' | 'DISCARDED';

export const PACK_CYCLE_PRESETS = [
  'NONE',
  'CONTINUOUS_28_24_4',
  'CYCLE_21_7',
  'CONTINUOUS_28_26_2',
  'CUSTOM_PACK_COURSE',
] as const;
export type PackCyclePreset = (typeof PACK_CYCLE_PRESETS)[number];

export type ShoppingReason = 'MANUAL' | 'URGENT' | 'RUNNING_LOW';
export type InviteRole = 'MEMBER' | 'HELPER';
export type CabinetEditPolicy = 'ALL_ADULTS' | 'ORGANIZER_AND_HELPERS';
export type ThemeMode = 'SYSTEM' | 'LIGHT' | 'DARK';

export const SYNC_ENTITY_TYPES = [
  'family_member',
  'cabinet_medicine',
  'medication',
  'intake_slot',
  'shopping_item',
  'care_event',
  'weight_record',
  'settings',
] as const;
export type SyncEntityType = (typeof SYNC_ENTITY_TYPES)[number];

/** A reminder melody of the app, a sound of the phone (SYSTEM, its address kept beside) or none. */
export type ReminderSound =
  | 'SOFT_CHIME'
  | 'GENTLE_TONE'
  | 'KALIMBA'
  | 'WARM_RHODES'
  | 'BIRDS'
  | 'WATER_DROP'
  | 'AURORA'
  | 'ZEN_BOWL'
  | 'BELL'
  | 'MUSIC_BOX'
  | 'SYSTEM'
  | 'SILENT';
