import { beforeEach, expect, it } from 'vitest';
import { addDays } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import type { ScheduleConfig } from '@/domain/records/course';
import type { SkipReason } from '@/domain/records/enumerations';
import { aCourse, aMedicine, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { formatCourseScheduleLocalized } from './courseTexts';
import { buildDoctorReportModel } from './reportModel';

beforeEach(() => void syncI18nLocale('en'));

const member = aMember();
const course = aCourse();
const asNeeded = aCourse({
  id: 'course_prn',
  name: 'Ibuprofen',
  schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 },
});
const day = (date: number) => addDays('2026-03-01', date - 1);

it('tells planned intakes from as-needed ones, and counts what is still to come against the member', () => {
  const slots = [
    aSlot({ dateIso: day(1), status: 'TAKEN', takenAtIso: '08:10' }),
    aSlot({ dateIso: day(2), status: 'TAKEN', takenAtIso: '07:20' }),
    aSlot({ dateIso: day(3), status: 'TAKEN', takenAtIso: 'later' }),
    aSlot({ dateIso: day(4), status: 'MISSED' }),
    aSlot({ dateIso: day(5), status: 'UPCOMING' }),
    aSlot({ dateIso: day(5), status: 'PRN' }),
    aSlot({ dateIso: day(5), status: 'TAKEN', scheduledTimeIso: null, takenAtIso: '10:00' }),
    aSlot({ medicationId: 'course_prn', dateIso: day(5), status: 'TAKEN', takenAtIso: '10:00' }),
    aSlot({ medicationId: 'course_prn', dateIso: day(5), status: 'MISSED' }),
    aSlot({ medicationId: 'deleted', dateIso: day(6), status: 'MISSED' }),
  ];
  const model = buildDoctorReportModel(member, [course, asNeeded], slots, '');
  expect(model).toMatchObject({
    plannedTotal: 6,
    takenPlanned: 3,
    missedPlanned: 2,
    prnTaken: 2,
    adherencePercent: 50,
    punctualEvaluated: 2,
    punctualCount: 1,
    punctualPercent: 50,
    // Of 10 minutes late and 40 early.
    avgDelayMinutes: 25,
  });
  expect(model.sortedSlots[0]?.medicationId).toBe('deleted');
  expect(model.courseRows).toMatchObject([
    { isPrn: false, total: 5, taken: 3, missedCount: 1, adherencePercent: 60, missedDatesRu: ['Mar 4'] },
    { isPrn: true, total: 1, taken: 1, missedCount: 0, adherencePercent: null, missedDatesRu: [] },
  ]);
});

it('has no percentages of nothing', () => {
  const model = buildDoctorReportModel(member, [course], [], '', { untilIso: day(9) });
  expect(model).toMatchObject({
    plannedTotal: 0,
    adherencePercent: null,
    punctualPercent: null,
    avgDelayMinutes: null,
    sinceIso: null,
    generatedAtRu: 'Mar 9, 2026',
  });
  expect(model.courseRows[0]).toMatchObject({ total: 0, adherencePercent: null });
});

it('puts the most frequent reason first, then the one given last, each with its newest examples', () => {
  const missed = (skipReason: SkipReason | null, ...dates: number[]) =>
    dates.map((date) => aSlot({ dateIso: day(date), status: 'MISSED', skipReason, note: ` day ${date} ` }));
  const slots = [
    ...missed('FORGOT', 1, 2),
    ...missed(null, 3, 4),
    ...missed('OTHER', 5),
    ...missed('FELT_UNWELL', 6, 7, 8, 9, 10, 11, 12),
  ];
  const { skipReasons, courseRows } = buildDoctorReportModel(member, [course], slots, '');
  expect(skipReasons.map(({ labelRu, count }) => `${labelRu}: ${count}`)).toEqual([
    'Felt unwell / side effect: 7',
    'Reason not specified: 2',
    'Forgot to take: 2',
    'Other reason: 1',
  ]);
  expect(skipReasons[0]?.samples.map(({ dateRu }) => dateRu)).toEqual(
    [12, 11, 10, 9, 8].map((date) => `Mar ${date}, 2026`),
  );
  expect(skipReasons[0]?.samples[0]).toEqual({
    dateRu: 'Mar 12, 2026',
    medName: 'Paracetamol',
    note: 'day 12',
  });
  expect(courseRows[0]?.skipReasonCounts).toEqual({ FORGOT: 2, UNSPECIFIED: 2, OTHER: 1, FELT_UNWELL: 7 });
  expect(courseRows[0]?.missedDatesRu).toHaveLength(6);
});

const weight = (date: number, weightKg: number, memberId = member.id): WeightRecord => ({
  id: `w${date}`,
  memberId,
  dateIso: day(date),
  weightKg,
  note: '',
  updatedAtEpochMs: 0,
});

it("compares the member's newest weight with the oldest that is shown", () => {
  const summaryOf = (weightRecords: WeightRecord[], sinceIso?: string) =>
    buildDoctorReportModel(member, [], [], '', { weightRecords, sinceIso }).weightSummary;
  const twenty = Array.from({ length: 20 }, (_, index) => weight(index + 1, 60 + index));
  expect(summaryOf([weight(30, 5, 'cat'), ...twenty])).toMatchObject({
    latestKg: 79,
    firstKg: 65,
    deltaKg: 14,
  });
  expect(summaryOf(twenty).records).toHaveLength(15);
  expect(summaryOf(twenty, day(19))).toMatchObject({ firstKg: 78, deltaKg: 1 });
  expect(summaryOf([weight(1, 70.5), weight(2, 71.25)]).deltaKg).toBe(0.75);
  expect(summaryOf([weight(1, 70.5)])).toMatchObject({ latestKg: 70.5, firstKg: 70.5, deltaKg: null });
  expect(summaryOf([])).toMatchObject({ latestKg: null, firstKg: null, deltaKg: null });
});

it('lists the latest care events, also those to come, but none that was called off', () => {
  const events = Array.from({ length: 30 }, (_, index): CareEvent => {
    const date = index + 1;
    return {
      id: `${date}`,
      type: 'DOCTOR_VISIT',
      title: '',
      memberId: member.id,
      responsibleId: '',
      dateIso: day(date),
      timeIso: '10:00',
      repeatDays: null,
      status: 'SCHEDULED',
      updatedAtEpochMs: 0,
    };
  });
  // Another version may know more states than this one.
  const calledOff = JSON.parse(JSON.stringify({ ...events[29], status: 'CANCELLED' }));
  const { careEvents } = buildDoctorReportModel(member, [], [], '', {
    untilIso: day(10),
    sinceIso: day(2),
    careEvents: [...events.slice(0, 29), calledOff, { ...events[29], memberId: 'cat' }],
  });
  expect(careEvents.map(({ id }) => Number(id))).toEqual(
    Array.from({ length: 25 }, (_, index) => 29 - index),
  );
});

it('says what a medicine contains as the cabinet knows it, else as its name tells', () => {
  const row = (medicine: Parameters<typeof aMedicine>[0], name = 'Нурофен') =>
    buildDoctorReportModel(member, [aCourse({ name })], [], '', { cabinetMedicines: [aMedicine(medicine)] })
      .courseRows[0];
  expect(row({ inn: ' Ibuprofenum ', composition: 'x', strengthText: ' 200 mg ' })).toMatchObject({
    innLabel: 'Ibuprofenum',
    strengthText: '200 mg',
  });
  expect(row({ inn: ' ', composition: 'Ibuprofen and starch' })?.innLabel).toBe('Ibuprofen and starch');
  expect(row({})).toMatchObject({ innLabel: 'Ibuprofen', strengthText: null });
  expect(row({}, 'Herbal tea')?.innLabel).toBeNull();
});

it("writes a course in the report's language, with the dose in force at the period's end", () => {
  const titrated = aCourse({
    doseAmount: 1,
    doseUnit: 'MG',
    startDateIso: day(1),
    endDateIso: day(31),
    schedule: {
      kind: 'COURSE',
      takeDays: 21,
      pauseDays: 7,
      repeatCount: 3,
      pauseStartMode: 'FROM_PLANNED_CYCLE_END',
      times: ['08:00', '20:00'],
      titrationSteps: [
        { doseAmount: 0.25, durationValue: 7, isCycles: false },
        { doseAmount: 0.5, durationValue: 2, isCycles: true },
      ],
    },
  });
  const rowIn = (lng: string) =>
    buildDoctorReportModel(member, [titrated], [], '', { lng, untilIso: day(10) }).courseRows[0];
  expect(rowIn('EN')).toMatchObject({
    currentDoseLabelRu: '0.5 mg',
    currentDoseCode: '0.5 MG',
    periodRangeRu: 'Mar 1, 2026 – Mar 31, 2026',
    scheduleLabelRu: 'Cycle 21d on / 7d off · 08:00, 20:00',
    titrationSummaryRu: 'Step 1: 0.25 mg × 7 d → Step 2: 0.5 mg × 2 cyc.',
    cycleSummaryRu: '21d on / 7d off (3 cyc.)',
    statusLabelRu: 'Active',
    mealLabelRu: 'Anytime',
    formLabelRu: 'Tablets',
  });
  expect(rowIn('ru')).toMatchObject({
    currentDoseLabelRu: '0,5 мг',
    currentDoseCode: '0.5 MG',
    periodRangeRu: '01.03.2026 – 31.03.2026',
  });
});

it.each<[ScheduleConfig, string]>([
  [{ kind: 'DAILY', daysOfWeek: [1, 2, 3, 4, 5, 6, 7], times: ['08:00', '20:00'] }, 'Daily · 08:00, 20:00'],
  [{ kind: 'DAILY', daysOfWeek: [1, 5], times: ['08:00'] }, 'Mon, Fri · 08:00'],
  [{ kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00', times: [] }, 'Every 3 days · 09:00'],
  [
    { kind: 'EVERY_N_DAYS', intervalDays: 3, time: '09:00', times: ['10:00', '22:00'] },
    'Every 3 days · 10:00, 22:00',
  ],
  [{ kind: 'EVERY_N_HOURS', intervalHours: 6, startTime: '07:00' }, 'Every 6 h (from 07:00)'],
  [{ kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 }, 'As needed (PRN, up to 3/day, interval ≥ 4 h)'],
])('writes the schedule %j', (schedule, text) => {
  expect(formatCourseScheduleLocalized(aCourse({ schedule }))).toBe(text);
});

it('writes the hours between as-needed intakes as the language does', () => {
  const course = aCourse({ schedule: { kind: 'PRN', maxPerDay: 4, minIntervalHours: 4.5 } });
  expect(formatCourseScheduleLocalized(course, 'ru')).toContain('≥ 4,5 ч');
});
