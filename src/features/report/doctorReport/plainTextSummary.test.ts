import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { evaluateMemberActiveCoursesSafety } from '@/domain/safety/evaluation';
import { aCourse, aMedicine, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { buildPlainTextSummary } from './plainTextSummary';
import { ALL_SECTIONS, buildDoctorReportModel, type ReportSections } from './reportModel';

beforeEach(() => void syncI18nLocale('en'));

const member = aMember({ allergies: ['Ibuprofen', 'dust'] });
const courses = [
  aCourse({
    schedule: {
      kind: 'DAILY',
      daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
      times: ['08:00'],
      titrationSteps: [{ doseAmount: 1, durationValue: 7, isCycles: false }],
    },
  }),
  aCourse({
    id: 'prn',
    name: 'Ibuprofen',
    schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 },
  }),
  aCourse({ id: 'tea', name: 'Herbal tea' }),
];
const slots = [
  aSlot({ status: 'TAKEN', takenAtIso: '08:10' }),
  aSlot({ status: 'MISSED' }),
  aSlot({ status: 'TAKEN', medicationId: 'prn', scheduledTimeIso: null }),
];
const visits = Array.from(
  { length: 10 },
  (_, index): CareEvent => ({
    id: `${index}`,
    type: 'LAB_TEST',
    title: `Blood ${index}`,
    memberId: member.id,
    responsibleId: '',
    dateIso: `2025-03-1${index}`,
    timeIso: '09:00',
    repeatDays: null,
    status: 'DONE',
    updatedAtEpochMs: 0,
  }),
);
const model = buildDoctorReportModel(member, courses, slots, '', {
  sinceIso: '2025-02-26',
  untilIso: '2025-03-05',
  careEvents: visits,
  weightRecords: [61, 60.6].map((weightKg, index) => ({
    id: `${index}`,
    memberId: member.id,
    dateIso: `2025-03-0${index + 1}`,
    weightKg,
    note: '',
    updatedAtEpochMs: 0,
  })),
  safetyAlerts: evaluateMemberActiveCoursesSafety(member, courses, []),
});

const DISCLAIMER = expect.stringMatching(/^Disclaimer: /);
const write = (sections: ReportSections, locale: 'en' | 'ru' = 'en') =>
  buildPlainTextSummary(model, 7, sections, locale).split('\n');

it('writes the whole report', () => {
  expect(write(ALL_SECTIONS)).toEqual([
    'KALVIO · MEDICATION SUMMARY',
    'Patient: Anna',
    'Period: Feb 26, 2025 – Mar 5, 2025 (7 d)',
    'Adherence: 50% (1 of 2), PRN: 1',
    'On time (±30 min): 100% (avg. deviation 10 min)',
    'Allergies: Ibuprofen, dust',
    '',
    'Medication courses:',
    '• Paracetamol [INN: Paracetamol] (1 tab., Daily · 08:00): 1/2, missed: 1',
    '  Titration: Step 1: 1 tab. × 7 d',
    '• Ibuprofen [INN: Ibuprofen] (1 tab., As needed (PRN, up to 3/day, interval ≥ 4 h)): 1 PRN',
    '• Herbal tea (1 tab., Daily · 08:00): 0/0 (no misses)',
    '',
    'Skip reasons:',
    '• Reason not specified: 1',
    '',
    'Reference INN & compatibility check (discuss with doctor):',
    expect.stringMatching(/^• .*Ibuprofen.*: .*Anna/),
    '',
    'Weight: 60.6 kg (-0.4 kg)',
    '',
    'Visits & care events:',
    ...[9, 8, 7, 6, 5, 4, 3, 2].map((day) => `• Mar 1${day}, 2025 — Blood ${day} (Lab tests)`),
    '',
    DISCLAIMER,
  ]);
});

it('leaves out what was not asked for', () => {
  const lines = write({
    includeActualTime: false,
    includeSkipReasons: false,
    includeTitration: false,
    includeCareAndWeight: false,
    includeClinicalSafety: false,
  });
  expect(lines.slice(4)).toEqual([
    'Allergies: Ibuprofen, dust',
    '',
    'Medication courses:',
    ...[expect.stringMatching(/^• /), expect.stringMatching(/^• /), expect.stringMatching(/^• /)],
    '',
    DISCLAIMER,
  ]);
  expect(write(ALL_SECTIONS, 'ru')).toContain('Вес: 60,6 кг (-0,4 кг)');
});

const twiceADay: Course['schedule'] = {
  kind: 'DAILY',
  daysOfWeek: [1, 2, 3, 4, 5, 6, 7],
  times: ['08:00', '20:00'],
};
const NO_INTAKES = '(1 tab., Daily · 08:00): 0/0 (no misses)';

it.each<[name: string, course: Partial<Course>, intakes: Partial<IntakeSlot>[], line: string]>([
  ['is paused', { status: 'PAUSED' }, [], `— Paused ${NO_INTAKES}`],
  ['is archived', { status: 'ARCHIVED' }, [], `— Archived ${NO_INTAKES}`],
  ['is past its last day', { endDateIso: '2025-03-04' }, [], `— Completed ${NO_INTAKES}`],
  ['has not begun', { startDateIso: '2025-03-10' }, [], `— Starts Mar 10, 2025 ${NO_INTAKES}`],
  [
    'has another dose in the evening',
    { doseUnit: 'MG', doseAmount: 2.5, schedule: { ...twiceADay, slotDoses: { '20:00': 5 } } },
    [],
    '(08:00 — 2.5 mg; 20:00 — 5 mg, Daily · 08:00, 20:00): 0/0 (no misses)',
  ],
  [
    'has past intakes that are open',
    {},
    [{ status: 'TAKEN' }, { status: 'MISSED' }, { dateIso: '2025-03-04' }, { dateIso: '2025-03-05' }],
    '(1 tab., Daily · 08:00): 1/4, missed: 1, not marked: 2',
  ],
  [
    'has only this evening’s intake open',
    { schedule: twiceADay },
    [{ status: 'TAKEN' }, { dateIso: '2025-03-05', scheduledTimeIso: '20:00' }],
    '(1 tab., Daily · 08:00, 20:00): 1/2 (no misses)',
  ],
])('says so when a course %s', (_name, course, intakes, line) => {
  vi.useFakeTimers({ now: new Date('2025-03-05T12:00') });
  onTestFinished(() => void vi.useRealTimers());
  const report = buildDoctorReportModel(
    member,
    [aCourse({ name: 'Drug', ...course })],
    intakes.map(aSlot),
    '',
  );
  expect(buildPlainTextSummary(report, 7, ALL_SECTIONS, 'en').split('\n')).toContain(`• Drug ${line}`);
});

it.each<[course: Partial<Course>, line: string]>([
  [{}, '• Warfarin · 2.5 mg [INN: Warfarin] (1 tab., '],
  [{ name: 'Warfarin 2,5 мг' }, '• Warfarin 2,5 мг [INN: Warfarin] (1 tab., '],
  [{ doseAmount: 5, doseUnit: 'MG' }, '• Warfarin [INN: Warfarin] (5 mg, '],
])('says once how strong a tablet is where the dose is in tablets: %o', (dose, line) => {
  const cabinetMedicines = [aMedicine({ name: 'Warfarin', strengthText: '2.5 mg' })];
  const course = aCourse({ name: 'Warfarin', ...dose });
  const report = buildDoctorReportModel(member, [course], [], '', { cabinetMedicines });
  expect(buildPlainTextSummary(report, 7, ALL_SECTIONS, 'en')).toContain(line);
});
