import { addDays } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { isAsNeededOffer } from '@/domain/intakes/openSlot';
import { canViewerSeeCourse, isDependentMember } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { evaluateMemberActiveCoursesSafety } from '@/domain/safety/evaluation';
import { buildDoctorReportModel, type DoctorReportModel, type DoctorReportOptions } from './reportModel';
import { tReport } from './reportTexts';

/** A report on one member, and what its files are written from. */
export interface PreparedReport {
  patient: FamilyMember;
  courses: Course[];
  slots: IntakeSlot[];
  periodLabel: string;
  options: DoctorReportOptions;
  model: DoctorReportModel;
  days: number;
  locale: LocaleCode;
}

interface ReportRequest {
  patient: FamilyMember;
  viewer: FamilyMember | undefined;
  /** The last day; so many others before it belong to the report as well. */
  untilIso: string;
  days: number;
  locale: LocaleCode;
}

type ReportedFamily = Pick<
  AppSnapshot,
  'medications' | 'intakeSlots' | 'cabinetMedicines' | 'careEvents' | 'weightRecords'
>;

/**
 * Reports on the patient's courses that the viewer may see, whatever has become of them, and on their intakes planned for
 * the period. Where an intake was moved to doesn't matter, and as-needed medicines that nobody took are none.
 */
export function prepareReport(
  family: ReportedFamily,
  { patient, viewer, untilIso, days, locale }: ReportRequest,
): PreparedReport {
  const { medications, intakeSlots, cabinetMedicines, careEvents, weightRecords } = family;
  const sinceIso = addDays(untilIso, -days);
  const courses = medications
    .filter((course) => course.memberId === patient.id && canViewerSeeCourse(viewer, course, patient))
    .map((course) => endedWithLastIntake(course, intakeSlots));
  const courseIds = new Set(courses.map(({ id }) => id));
  const slots = intakeSlots.filter(
    (slot) =>
      slot.memberId === patient.id &&
      courseIds.has(slot.medicationId) &&
      slot.dateIso >= sinceIso &&
      slot.dateIso <= untilIso &&
      !isAsNeededOffer(slot),
  );
  const periodLabel = tReport('doctor.screen.periodLastDays', locale, { count: days });
  const options: DoctorReportOptions = {
    lng: locale,
    sinceIso,
    untilIso,
    cabinetMedicines,
    careEvents,
    weightRecords,
    mayLackPrivate: viewer !== undefined && viewer.id !== patient.id && !isDependentMember(patient),
    safetyAlerts: evaluateMemberActiveCoursesSafety(patient, medications, cabinetMedicines, viewer, locale),
  };
  const model = buildDoctorReportModel(patient, courses, slots, periodLabel, options);
  return { patient, courses, slots, periodLabel, options, model, days, locale };
}

/**
 * Gives a course that somebody has ended its last intake's day as its end: nobody took the later stages of its dose, nor
 * anything up to the end that was once planned. Skipped intakes count only where there are no others, and those from
 * before a start that was put off never.
 */
function endedWithLastIntake(course: Course, slots: readonly IntakeSlot[]): Course {
  const { id, status, startDateIso, endDateIso } = course;
  if (status !== 'COMPLETED' && status !== 'ARCHIVED') return course;
  const own = slots.filter(
    (slot) => slot.medicationId === id && slot.dateIso >= startDateIso && !isAsNeededOffer(slot),
  );
  const notSkipped = own.filter((slot) => slot.status !== 'MISSED');
  const days = (notSkipped.length > 0 ? notSkipped : own).map(({ dateIso }) => dateIso);
  const lastDay = days.sort().at(-1);
  return lastDay && !(endDateIso && endDateIso < lastDay) ? { ...course, endDateIso: lastDay } : course;
}
