import { formatNumberLocalized } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { isTextKey, tCore } from '@/core/texts';
import {
  CARE_EVENT_TYPES,
  type CareEventType,
  COURSE_STATUSES,
  type CourseStatus,
  DOSAGE_UNITS,
  type DosageUnit,
  MEAL_RELATIONS,
  MEDICATION_FORMS,
  MEMBER_ROLES,
  type MealRelation,
  type MedicationForm,
  type MemberRole,
  SKIP_REASONS,
  type SkipReason,
  STORAGE_CONDITIONS,
  type StorageCondition,
} from './enumerations';

/**
 * The names of the records' values, as people read them. Every text is looked up at the moment it is asked
 * for: one kept in a constant would stay in the language that was current when the app started.
 *
 * A language may be given in any of its forms; when it is absent, the current one holds.
 */

type Language = string | null | undefined;

const DOSE_DECIMALS = 3;

/** What the pickers offer, in their order. */
export const ALL_MEDICATION_FORMS = MEDICATION_FORMS;
export const ALL_DOSAGE_UNITS = DOSAGE_UNITS;

/** Gives each value its text of the group, translated anew at each read. */
export function createLiveLabelMap<Value extends string>(
  values: readonly Value[],
  group: string,
): Readonly<Record<Value, string>> {
  const labels: Record<string, string> = {};
  for (const value of values) {
    Object.defineProperty(labels, value, { enumerable: true, get: () => labelText(group, value) });
  }
  return Object.freeze(labels);
}

export const FORM_LABELS = createLiveLabelMap(MEDICATION_FORMS, 'labels.forms');
export const UNIT_LABELS = createLiveLabelMap(DOSAGE_UNITS, 'labels.units');
export const MEAL_LABELS = createLiveLabelMap(MEAL_RELATIONS, 'labels.meals');
export const ROLE_LABELS = createLiveLabelMap(MEMBER_ROLES, 'labels.roles');
export const STORAGE_LABELS = createLiveLabelMap(STORAGE_CONDITIONS, 'labels.storage');
export const SKIP_REASON_LABELS = createLiveLabelMap(SKIP_REASONS, 'labels.skipReasons');
export const COURSE_STATUS_LABELS = createLiveLabelMap(COURSE_STATUSES, 'labels.courseStatus');
export const CARE_EVENT_LABELS = createLiveLabelMap(CARE_EVENT_TYPES, 'labels.careEvents');

export const getFormLabel = createLabelGetter<MedicationForm>('labels.forms');
export const getUnitLabel = createLabelGetter<DosageUnit>('labels.units');
export const getMealLabel = createLabelGetter<MealRelation>('labels.meals');
export const getRoleLabel = createLabelGetter<MemberRole>('labels.roles');
export const getStorageLabel = createLabelGetter<StorageCondition>('labels.storage');
export const getSkipReasonLabel = createLabelGetter<SkipReason>('labels.skipReasons');
export const getCourseStatusLabel = createLabelGetter<CourseStatus>('labels.courseStatus');
export const getCareEventLabel = createLabelGetter<CareEventType>('labels.careEvents');

const NAMED_REPEATS: ReadonlyMap<number, TextKey> = new Map<number, TextKey>([
  [1, 'labels.careRepeat.daily'],
  [2, 'labels.careRepeat.everyOtherDay'],
  [7, 'labels.careRepeat.weekly'],
  [14, 'labels.careRepeat.every2Weeks'],
  [30, 'labels.careRepeat.monthly'],
  [90, 'labels.careRepeat.every3Months'],
  [365, 'labels.careRepeat.yearly'],
]);

/** Says how often a care event comes back, from its `repeatDays`. */
export function formatCareRepeatLabel(days: number | null | undefined, language?: Language): string {
  const lng = language ?? undefined;
  if (!days || days <= 0) return tCore('labels.careRepeat.once', { lng });
  const named = NAMED_REPEATS.get(days);
  return named ? tCore(named, { lng }) : tCore('labels.careRepeat.everyNDays', { lng, count: days });
}

export function formatDoseAmount(amount: number, language?: Language): string {
  return formatNumberLocalized(amount, DOSE_DECIMALS, language);
}

/** Follows the current language, whatever its name says. */
export function formatDoseAmountRu(amount: number): string {
  return formatDoseAmount(amount);
}

/** "0.5 tab."; a unit without a label stands as it is. */
export function formatDoseLabel(amount: number, unit: DosageUnit, language?: Language): string {
  return withDoseUnitLabel(formatDoseAmount(amount, language), unit, language);
}

export function withDoseUnitLabel(amounts: string, unit: DosageUnit, language?: Language): string {
  return `${amounts} ${labelText('labels.units', unit, language, unit) || unit}`;
}

export function createLabelGetter<Value extends string>(group: string) {
  return (value: Value, language?: Language): string => labelText(group, value, language);
}

/** A value from a newer version has no text yet: it reads as the missing key, or as `unknown`. */
function labelText(group: string, value: string, language?: Language, unknown?: string): string {
  const key = `${group}.${value}`;
  return isTextKey('common', key) ? tCore(key, { lng: language ?? undefined }) : (unknown ?? key);
}
