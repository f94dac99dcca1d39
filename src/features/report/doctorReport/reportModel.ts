import { formatFullDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { roundToDecimals } from '@/core/numbers';
import { weightsOf } from '@/domain/members/weights';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { buildCourseRow, type DoctorReportCourseRow } from './courseRow';
import {
  countUnmarked,
  type DoctorReportSkipReason,
  groupSkipReasons,
  isPlannedIntake,
  measurePunctuality,
  percentOf,
} from './intakeFigures';
import { resolveReportLocale, tReport } from './reportTexts';

const MOST_WEIGHTS = 15;
const MOST_CARE_EVENTS = 25;
/** Only newer versions write it. */
const CANCELLED: string = 'CANCELLED';

/** What a report may leave out. The model holds everything; whoever writes it out leaves out. */
export interface ReportSections {
  includeActualTime: boolean;
  includeSkipReasons: boolean;
  includeTitration: boolean;
  includeCareAndWeight: boolean;
  includeClinicalSafety: boolean;
}

export const ALL_SECTIONS: Readonly<ReportSections> = {
  includeActualTime: true,
  includeSkipReasons: true,
  includeTitration: true,
  includeCareAndWeight: true,
  includeClinicalSafety: true,
};

export interface DoctorReportOptions extends Partial<ReportSections> {
  lng?: string | null;
  /** The period. Weights and care events have no end: a visit still to come is news to the doctor as well. */
  sinceIso?: string | null;
  untilIso?: string | null;
  cabinetMedicines?: readonly CabinetMedicine[];
  /** Those of others in the family are left out. */
  careEvents?: readonly CareEvent[];
  weightRecords?: readonly WeightRecord[];
  safetyAlerts?: readonly ClinicalAlert[];
  /** The member may have medicines that whoever makes the report cannot see. */
  mayLackPrivate?: boolean;
}

export interface DoctorReportWeightSummary {
  /** The newest first. */
  records: WeightRecord[];
  latestKg: number | null;
  firstKg: number | null;
  deltaKg: number | null;
  targetMinKg: number | null;
  targetMaxKg: number | null;
}

/** All that a report says of how one member took the medicines. The fields ending in `Ru` are in the report's language. */
export interface DoctorReportModel {
  member: FamilyMember;
  periodLabel: string;
  sinceIso: string | null;
  untilIso: string;
  /** The day up to which the report goes. */
  generatedAtRu: string;
  plannedTotal: number;
  takenPlanned: number;
  missedPlanned: number;
  /** Past their time, and neither taken nor skipped. */
  unmarkedPlanned: number;
  prnTaken: number;
  adherencePercent: number | null;
  punctualCount: number;
  /** Planned intakes of which it is known when they were taken. */
  punctualEvaluated: number;
  punctualPercent: number | null;
  avgDelayMinutes: number | null;
  courseRows: DoctorReportCourseRow[];
  /** Says that medicines may be missing. */
  withoutPrivateRu: string | null;
  skipReasons: DoctorReportSkipReason[];
  weightSummary: DoctorReportWeightSummary;
  careEvents: CareEvent[];
  safetyAlerts: readonly ClinicalAlert[];
  sortedSlots: IntakeSlot[];
}

/** The caller chooses the courses and the intakes: those that the viewer may see, and of the period. */
export function buildDoctorReportModel(
  member: FamilyMember,
  courses: readonly Course[],
  slots: readonly IntakeSlot[],
  periodLabel: string,
  options: DoctorReportOptions = {},
): DoctorReportModel {
  const locale = resolveReportLocale(options.lng);
  const untilIso = options.untilIso || todayIso();
  const now = { dateIso: todayIso(), timeHHmm: nowTimeHHmm() };
  const sinceIso = options.sinceIso || null;
  const coursesById = new Map(courses.map((course) => [course.id, course]));
  const medicinesById = new Map(options.cabinetMedicines?.map((medicine) => [medicine.id, medicine]));

  const sortedSlots = newestFirst(
    slots,
    ({ dateIso, scheduledTimeIso, takenAtIso }) => `${dateIso} ${scheduledTimeIso || takenAtIso || '00:00'}`,
  );
  const isPlanned = (slot: IntakeSlot) => isPlannedIntake(slot, coursesById.get(slot.medicationId));
  const planned = sortedSlots.filter(isPlanned);
  const taken = sortedSlots.filter(({ status }) => status === 'TAKEN');
  const takenPlanned = taken.filter(isPlanned).length;
  const missed = planned.filter(({ status }) => status === 'MISSED');
  const isOfPeriod = (record: CareEvent | WeightRecord) =>
    record.memberId === member.id && (!sinceIso || record.dateIso >= sinceIso);
  return {
    member,
    periodLabel,
    sinceIso,
    untilIso,
    generatedAtRu: formatFullDateLocalized(untilIso, locale),
    plannedTotal: planned.length,
    takenPlanned,
    missedPlanned: missed.length,
    unmarkedPlanned: countUnmarked(planned, now),
    prnTaken: taken.length - takenPlanned,
    adherencePercent: percentOf(takenPlanned, planned.length),
    ...measurePunctuality(planned),
    courseRows: courses.map((course) =>
      buildCourseRow(course, {
        slots: sortedSlots.filter(({ medicationId }) => medicationId === course.id),
        medicine: medicinesById.get(course.cabinetMedicineId ?? ''),
        untilIso,
        now,
        locale,
      }),
    ),
    withoutPrivateRu: options.mayLackPrivate
      ? tReport('doctor.withoutPrivate', locale, { name: member.name })
      : null,
    skipReasons: groupSkipReasons(missed, coursesById, locale),
    weightSummary: summarizeWeights(
      weightsOf(options.weightRecords ?? [], member.id).filter(isOfPeriod),
      member,
    ),
    careEvents: newestFirst(
      (options.careEvents ?? []).filter((event) => event.status !== CANCELLED && isOfPeriod(event)),
      ({ dateIso, timeIso }) => `${dateIso} ${timeIso}`,
    ).slice(0, MOST_CARE_EVENTS),
    safetyAlerts: options.safetyAlerts ?? [],
    sortedSlots,
  };
}

function summarizeWeights(
  weights: readonly WeightRecord[],
  { petMeta }: FamilyMember,
): DoctorReportWeightSummary {
  const records = weights.slice(-MOST_WEIGHTS).reverse();
  const latestKg = records[0]?.weightKg ?? null;
  const firstKg = records.at(-1)?.weightKg ?? null;
  return {
    records,
    latestKg,
    firstKg,
    deltaKg:
      latestKg !== null && firstKg !== null && records.length > 1
        ? roundToDecimals(latestKg - firstKg, 2)
        : null,
    targetMinKg: petMeta?.targetWeightMinKg ?? null,
    targetMaxKg: petMeta?.targetWeightMaxKg ?? null,
  };
}

/** Sorts by texts that begin with a date. Equal ones keep their order. */
function newestFirst<Item>(items: readonly Item[], momentOf: (item: Item) => string): Item[] {
  return items
    .map((item) => ({ item, moment: momentOf(item) }))
    .sort((a, b) => Number(a.moment < b.moment) - Number(a.moment > b.moment))
    .map(({ item }) => item);
}
