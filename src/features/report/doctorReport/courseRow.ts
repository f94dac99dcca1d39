import { formatFullDateLocalized, formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { saysStrength } from '@/domain/cabinet/courseNames';
import { isMassUnit } from '@/domain/intakes/doseRules';
import type { Moment } from '@/domain/intakes/slotMoment';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { trimmed } from '@/domain/records/storedTexts';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import {
  describeActiveSubstances,
  dosesOfDay,
  formatCoursePeriod,
  formatCourseScheduleLocalized,
  formatCycleSummary,
  formatTitrationSummaryLocalized,
} from './courseTexts';
import { countUnmarked, isPlannedIntake, percentOf, reasonKeyOf } from './intakeFigures';
import { formatDoseCode, formatDoseLocalized, type SkipReasonKey, tCommon, tReport } from './reportTexts';

const MOST_MISSED_DATES = 6;

/** What the report says of one course. The fields ending in `Ru` are in the report's language. */
export interface DoctorReportCourseRow {
  course: Course;
  /** What the medicine contains. */
  innLabel: string | null;
  strengthText: string | null;
  formLabelRu: string;
  /**
   * The dose in force at the end of the period or of the course, also as a plain number and the unit's code. Doses that
   * differ by the time of day stand beside their times.
   */
  currentDoseLabelRu: string;
  currentDoseCode: string;
  mealLabelRu: string;
  scheduleLabelRu: string;
  titrationSummaryRu: string | null;
  cycleSummaryRu: string | null;
  periodRangeRu: string;
  statusLabelRu: string;
  /** It is being taken at the period's end: active, begun and not past its last day. */
  isRunning: boolean;
  isPrn: boolean;
  /** Planned intakes, or those taken of an as-needed course. */
  total: number;
  taken: number;
  missedCount: number;
  /** Past their time, and neither taken nor skipped. */
  unmarkedCount: number;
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
  now: Moment;
  locale: LocaleCode;
}

export function buildCourseRow(
  course: Course,
  { slots, medicine, untilIso, now, locale }: CourseReport,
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
  const lastDay = course.endDateIso && course.endDateIso < untilIso ? course.endDateIso : untilIso;
  const isToCome = course.startDateIso > untilIso;
  const inForce = { ...resolveCourseForDate(course, lastDay), status: courseStatusOn(course, untilIso) };
  const doses = dosesOfDay(course, isToCome ? course.startDateIso : lastDay);
  const written = (write: (amount: number) => string) =>
    doses.map(({ time, amount }) => (time ? `${time} — ${write(amount)}` : write(amount))).join('; ');
  return {
    course,
    innLabel: describeActiveSubstances(course, medicine),
    strengthText: trimmed(medicine?.strengthText) || null,
    formLabelRu: tCommon(`labels.forms.${course.form}`, locale),
    currentDoseLabelRu: written((dose) => formatDoseLocalized(dose, course.doseUnit, locale)),
    currentDoseCode: written((dose) => formatDoseCode(dose, course.doseUnit)),
    mealLabelRu: tCommon(`labels.meals.${course.mealRelation}`, locale),
    scheduleLabelRu: formatCourseScheduleLocalized(inForce, locale),
    titrationSummaryRu: formatTitrationSummaryLocalized(inForce, locale),
    cycleSummaryRu: formatCycleSummary(inForce, locale),
    periodRangeRu: formatCoursePeriod(inForce, locale),
    statusLabelRu:
      inForce.status === 'ACTIVE' && isToCome
        ? tReport('doctor.startsOn', locale, {
            startDate: formatFullDateLocalized(course.startDateIso, locale),
          })
        : tCommon(`labels.courseStatus.${inForce.status}`, locale),
    isRunning: inForce.status === 'ACTIVE' && !isToCome,
    isPrn,
    total: isPrn ? taken : planned.length,
    taken,
    missedCount: missed.length,
    unmarkedCount: countUnmarked(planned, now),
    adherencePercent: isPrn ? null : percentOf(taken, planned.length),
    missedDatesRu: missed
      .slice(0, MOST_MISSED_DATES)
      .map(({ dateIso }) => formatShortDateLocalized(dateIso, locale)),
    skipReasonCounts,
  };
}

/** Without its strength nobody knows how much a tablet is, or a gram of gel. Milligrams speak for themselves. */
export function medicineNameOf({ course, strengthText }: DoctorReportCourseRow): string {
  const isKnown = isMassUnit(course.doseUnit) && course.doseUnit !== 'G';
  const isSaid = isKnown || saysStrength(course.name, strengthText);
  return isSaid ? course.name : `${course.name} · ${strengthText}`;
}
