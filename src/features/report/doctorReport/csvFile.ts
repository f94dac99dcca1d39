import { formatFullDateLocalized } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { computeSlotDelayMinutes, normalizeClockTime } from '@/domain/intakes/clockTimes';
import { takenAtOf } from '@/domain/intakes/takenTime';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { describeActiveSubstances } from './courseTexts';
import type { DoctorReportOptions } from './reportModel';
import {
  formatDoseCode,
  getNonSamdDisclaimer,
  getSkipReasonLocalized,
  resolveReportLocale,
  tReport,
  withPlus,
} from './reportTexts';

/** By it, spreadsheet programs know the text for UTF-8. */
const BYTE_ORDER_MARK = '\uFEFF';
const SEPARATOR = ';';
/** Some spreadsheet programs part the cells at commas or tabs. */
const ANY_SEPARATOR = /[;,\t]/;
const NUMBER = /^[+-]?\d+([.,]\d+)?$/;
/** What spreadsheet programs take for the beginning of a formula. */
const FORMULA_START = /^[=+\-@]/;

type CsvOptions = Pick<
  DoctorReportOptions,
  'lng' | 'includeActualTime' | 'includeSkipReasons' | 'cabinetMedicines'
>;

interface Column {
  title: TextKey<'report'>;
  cellOf: (slot: IntakeSlot, course: Course | undefined) => string | null | undefined;
}

/** Writes the diary of intakes as a spreadsheet file: a row for each intake, in the given order. */
export function generateDoctorReportCsv(
  member: FamilyMember,
  slots: readonly IntakeSlot[],
  coursesById: ReadonlyMap<string, Course>,
  { lng, includeActualTime = true, includeSkipReasons = true, cabinetMedicines }: CsvOptions = {},
): string {
  const locale = resolveReportLocale(lng);
  const substancesByCourse = new Map(
    [...coursesById.values()].map((course) => {
      const medicine = cabinetMedicines?.find(({ id }) => id === course.cabinetMedicineId);
      return [course.id, describeActiveSubstances(course, medicine)];
    }),
  );
  const columns: (Column | false)[] = [
    { title: 'doctor.csv.date', cellOf: ({ dateIso }) => formatFullDateLocalized(dateIso, locale) },
    { title: 'doctor.csv.planned', cellOf: ({ scheduledTimeIso }) => scheduledTimeIso || 'PRN' },
    includeActualTime && {
      title: 'doctor.csv.actual',
      cellOf: (slot) => normalizeClockTime(takenAtOf(slot)) ?? takenAtOf(slot),
    },
    includeActualTime && {
      title: 'doctor.csv.delayMin',
      cellOf: (slot) => {
        const delay = computeSlotDelayMinutes(slot);
        return delay === null ? null : withPlus(delay);
      },
    },
    { title: 'doctor.csv.medicine', cellOf: ({ medicationId }, course) => course?.name ?? medicationId },
    { title: 'doctor.csv.inn', cellOf: (_, course) => course && substancesByCourse.get(course.id) },
    {
      title: 'doctor.csv.dose',
      cellOf: (slot, course) =>
        course && formatDoseCode(resolveSlotDoseAmount(course, slot), course.doseUnit),
    },
    { title: 'doctor.csv.status', cellOf: ({ status }) => tReport(`doctor.intakeStatus.${status}`, locale) },
    includeSkipReasons && {
      title: 'doctor.csv.skipReason',
      cellOf: ({ status, skipReason }) =>
        status === 'MISSED' && skipReason ? getSkipReasonLocalized(skipReason, locale) : null,
    },
    { title: 'doctor.csv.note', cellOf: ({ note }) => note },
  ];
  const shown = columns.filter((column) => column !== false);
  const rowOf = (slot: IntakeSlot) =>
    shown.map(({ cellOf }) => sanitizeCsvCell(`${cellOf(slot, coursesById.get(slot.medicationId)) ?? ''}`));
  return (
    BYTE_ORDER_MARK +
    [
      titleOf(member),
      `# ${getNonSamdDisclaimer(locale)}`,
      shown.map(({ title }) => tReport(title, locale)).join(SEPARATOR),
      ...slots.map((slot) => rowOf(slot).join(SEPARATOR)),
    ].join('\n')
  );
}

/** A line break in the name would begin a row of its own, and a separator a cell, and nothing guards either. */
function titleOf({ name }: FamilyMember): string {
  const title = `# Kalvio · ${`${name ?? ''}`.replace(/[\r\n]+/g, ' ')}`;
  return ANY_SEPARATOR.test(title) ? quoted(title) : title;
}

/** Quotes a cell. It stays on one line, and no spreadsheet program takes it for a formula. */
export function sanitizeCsvCell(text: string): string {
  const line = text.replace(/[\r\n;]+/g, ' ').trim();
  const isFormula = FORMULA_START.test(line) && !NUMBER.test(line);
  return quoted(isFormula ? `'${line}` : line);
}

function quoted(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}
