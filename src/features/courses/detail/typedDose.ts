import { tCore } from '@/core/texts';
import { type DoseRule, doseRule } from '@/domain/intakes/typedFigures';
import type { Course, TitrationStep } from '@/domain/records/course';
import { stagesOf } from '@/domain/schedule/scheduleFields';

/** Doses that differ by no more are the same. */
const SAME_DOSE = 0.0005;

export function isSameDose(a: number, b: number): boolean {
  return Math.abs(a - b) <= SAME_DOSE;
}

export function storedStages({ schedule }: Course): TitrationStep[] {
  return stagesOf(schedule);
}

/** The doses that can be typed for a course: those of its unit, and those that it has already. */
export function doseRuleOf(course: Course): DoseRule {
  const { schedule, doseUnit, doseAmount } = course;
  const byTime = Object.values(('slotDoses' in schedule && schedule.slotDoses) || {});
  return doseRule(doseUnit, doseAmount, ...byTime, ...storedStages(course).map((stage) => stage.doseAmount));
}

/** Rows with the same time are one intake, so they cannot have two doses. Says so of the first such time. */
export function timeTwiceFault(rows: readonly { time: string; dose: number }[], lng?: string): string | null {
  const twice = rows.find((row) => rows.some(({ time, dose }) => time === row.time && dose !== row.dose));
  return twice ? tCore('courseDetail.edit.timeTwice', { ns: 'cabinet', lng, time: twice.time }) : null;
}
