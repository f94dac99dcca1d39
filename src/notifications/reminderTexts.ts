import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import type { Course } from '@/domain/records/course';
import type { MealRelation } from '@/domain/records/enumerations';
import { formatDoseLabel } from '@/domain/records/labels';
import type { AlarmKind } from './types';

/**
 * What the texts of a reminder are filled with. A care event has its kind in the place of the dose, and how
 * often it comes back in the place of the meal.
 */
export interface ReminderWords {
  name: string;
  doseLabel: string;
  mealLabel: string;
  memberName: string;
  time: string;
  notes: string;
}

type Keys = readonly [title: TextKey<'notifications'>, body: TextKey<'notifications'>];
type KeysByKind = Readonly<Record<AlarmKind, Keys>>;

const INTAKE: KeysByKind = {
  pre: ['planner.preIntakeTitle', 'planner.preIntakeBody'],
  primary: ['planner.intakeTitle', 'planner.intakeBody'],
  snooze: ['planner.intakeTitle', 'planner.intakeBody'],
  repeat_1: ['planner.intakeTitle', 'planner.intakeRepeatBody'],
};

// The masked ones name neither the medicine nor the member: anyone may read them on a locked screen.

const MASKED_INTAKE: KeysByKind = {
  pre: ['planner.preMaskedIntakeTitle', 'planner.preMaskedBody'],
  primary: ['planner.maskedIntakeTitle', 'planner.maskedIntakeBody'],
  snooze: ['planner.maskedIntakeTitle', 'planner.maskedIntakeBody'],
  repeat_1: ['planner.maskedIntakeTitle', 'planner.maskedIntakeRepeatBody'],
};

const CARE: Keys = ['planner.careTitle', 'planner.careBody'];
const CARE_WITH_NOTES: Keys = ['planner.careTitle', 'planner.careBodyWithNotes'];
const CARE_ANNOUNCED: Keys = ['planner.preCareTitle', 'planner.preCareBody'];
const MASKED_CARE: Keys = ['planner.maskedCareTitle', 'planner.maskedCareBody'];
const MASKED_CARE_ANNOUNCED: Keys = ['planner.preMaskedCareTitle', 'planner.preMaskedCareBody'];

export function intakeTextKeys(kind: AlarmKind, isMasked: boolean): Keys {
  return (isMasked ? MASKED_INTAKE : INTAKE)[kind];
}

export function careTextKeys(kind: AlarmKind, isMasked: boolean, hasNotes: boolean): Keys {
  if (kind === 'pre') return isMasked ? MASKED_CARE_ANNOUNCED : CARE_ANNOUNCED;
  if (isMasked) return MASKED_CARE;
  return hasNotes ? CARE_WITH_NOTES : CARE;
}

/** `mins` is how long before its time the occasion is announced. */
export function fillReminderText(key: TextKey<'notifications'>, words: ReminderWords, mins: number): string {
  const { name, doseLabel, mealLabel, memberName, time, notes } = words;
  return tCore(key, {
    ns: 'notifications',
    mins,
    name,
    medName: name,
    title: name,
    dose: doseLabel,
    type: doseLabel,
    meal: mealLabel,
    member: memberName,
    time,
    notes,
  });
}

/** A relation that only a newer version knows reads as any time. */
export function mealLabelOf(relation: MealRelation): string {
  return tCore(`labels.meals.${relation}`, { defaultValue: tCore('labels.meals.ANYTIME') });
}

/** The schedule of a damaged course may be unreadable. It rings all the same, without a dose. */
export function doseLabelOf({ doseUnit }: Course, readAmount: () => number, language?: string): string {
  try {
    return formatDoseLabel(readAmount(), doseUnit, language);
  } catch {
    return '';
  }
}
