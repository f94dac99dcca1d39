import { formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { effectiveDoseForDate } from '@/domain/schedule/doses';
import { trimmed } from '@/domain/storedTexts';
import {
  describeActiveSubstances,
  formatCoursePeriod,
  formatCourseScheduleLocalized,
  formatCycleSummary,
  formatTitrationSummaryLocalized,
} from './courseTexts';
import { isPlannedIntake, percentOf, reasonKeyOf } from './intakeFigures';
import { formatDoseCode, formatDoseLocalized, type SkipReasonKey, tCommon } from './reportTexts';

const MOST_MISSED_DATES = 6;

/** What the report says of one course. The fields ending in `Ru` are in the report's language. */
export interface DoctorReportCourseRow {
  course: Course;
  /** What the medicine contains. */
  innLabel: string | null;
  strengthText: string | null;
  formLabelRu: string;
  /** The dose in force at the period's end, also as a plain number and the unit's code. */
  currentDoseLabelRu: string;
  currentDoseCode: string;
  mealLabelRu: string;
  scheduleLabelRu: string;
  titrationSummaryRu: string | null;
  cycleSummaryRu: string | null;
  periodRangeRu: string;
  statusLabelRu: string;
  isPrn: boolean;
  /** Planned intakes, or those taken of an as-needed course. */
  total: number;
  taken: number;
  missedCount: number;
  adherencePercent: number | null;
  /** Of the newest missed intakes. */
  missedDatesRu: string[];
  skipReasonCounts: Partial<Record<SkipReasonKey, number>>;
}

interface CourseReport {
  /** The course's intakes, the newest first. */
  slots: readonly IntakeSlot[];
  medicine: CabinetMedicine | undefined;
  untilIso: string;
  locale: LocaleCode;
}

export function buildCourseRow(
  course: Course,
  { slots, medicine, untilIso, locale }: CourseReport,
): DoctorReportCourseRow {
  const isPrn = course.schedule?.kind === 'PRN';
  const taken = slots.filter(
    (slot) => slot.status === 'TAKEN' && (isPrn || isPlannedIntake(slot, course)),
  ).length;
  const planned = slots.filter((slot) => isPlannedIntake(slot, course));
  const missed = planned.filter(({ status }) => status === 'MISSED');
  const skipReasonCounts: DoctorReportCourseRow['skipReasonCounts'] = {};
  for (const slot of missed) {
    const reason = reasonKeyOf(slot);
    skipReasonCounts[reason] = (skipReasonCounts[reason] ?? 0) + 1;
  }
  const dose = effectiveDoseForDate(course, untilIso);
  return {
    course,
    innLabel: describeActiveSubstances(course, medicine),
    strengthText: trimmed(medicine?.strengthText) || null,
    formLabelRu: tCommon(`labels.forms.${course.form}`, locale),
    currentDoseLabelRu: formatDoseLocalized(dose, course.doseUnit, locale),
    currentDoseCode: formatDoseCode(dose, course.doseUnit),
    mealLabelRu: tCommon(`labels.meals.${course.mealRelation}`, locale),
    scheduleLabelRu: formatCourseScheduleLocalized(course, locale),
    titrationSummaryRu: formatTitrationSummaryLocalized(course, locale),
    cycleSummaryRu: formatCycleSummary(course, locale),
    periodRangeRu: formatCoursePeriod(course, locale),
    statusLabelRu: tCommon(`labels.courseStatus.${course.status}`, locale),
    isPrn,
    total: isPrn ? taken : planned.length,
    taken,
    missedCount: missed.length,
    adherencePercent: isPrn ? null : percentOf(taken, planned.length),
    missedDatesRu: missed
      .slice(0, MOST_MISSED_DATES)
      .map(({ dateIso }) => formatShortDateLocalized(dateIso, locale)),
    skipReasonCounts,
  };
}
