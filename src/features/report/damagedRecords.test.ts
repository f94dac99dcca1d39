import { beforeEach, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { evaluateCabinetClinicalSafety } from '@/domain/safety/evaluation';
import { damagedCopies } from '../../../tests/fixtures/damagedCopies';
import {
  aCourse,
  aMedicine,
  aMember,
  aSlot,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import { generateCalendarIcs } from './calendar/calendarFile';
import { generateDoctorReportCsv } from './doctorReport/csvFile';
import { generateDoctorReportHtml } from './doctorReport/document/reportDocument';
import { buildPlainTextSummary } from './doctorReport/plainTextSummary';
import { prepareReport } from './doctorReport/prepareReport';
import { ALL_SECTIONS } from './doctorReport/reportModel';

/* Whatever another version or a broken backup has left in a record, the doctor still gets the report. */

beforeEach(() => void syncI18nLocale('en'));

const petMeta = {
  species: 'Dog',
  breed: 'Corgi',
  clinicName: 'Vet',
  targetWeightMinKg: 4,
  targetWeightMaxKg: 5,
};
const rex = aMember({
  role: 'PET_NO_DEVICE',
  allergies: ['НПВС'],
  notes: 'Shy',
  birthDateIso: '2020-01-01',
  petMeta,
});
const titrationSteps = [{ doseAmount: 2, durationValue: 3, isCycles: false }];
const course = aCourse({
  schedule: { kind: 'DAILY', daysOfWeek: [1, 2], times: ['08:00'], titrationSteps },
});
const medicine = aMedicine({ inn: 'Ибупрофен', composition: 'Ибупрофен 200 мг', strengthText: '200 mg' });
const missed = aSlot({ status: 'MISSED', skipReason: 'FORGOT', note: 'Away', oneTimeOverrideTimeIso: null });
const taken = aSlot({ id: 'taken', status: 'TAKEN', takenAtIso: '08:10', actualDoseAmount: 1 });
const visit = {
  id: 'visit',
  type: 'VET_VISIT',
  title: 'Vet',
  memberId: rex.id,
  responsibleId: rex.id,
  dateIso: FIRST_DAY,
  timeIso: '10:00',
  repeatDays: null,
  status: 'SCHEDULED',
  notes: 'Fasting',
  updatedAtEpochMs: 1,
} as const;
const weight = {
  id: 'w',
  memberId: rex.id,
  dateIso: FIRST_DAY,
  weightKg: 4.5,
  note: '',
  updatedAtEpochMs: 1,
};
const family = aSnapshot({
  members: [rex],
  medications: [course, aCourse({ id: 'other', name: 'Вольтарен' })],
  cabinetMedicines: [medicine],
  intakeSlots: [missed, taken],
  careEvents: [visit],
  weightRecords: [weight, { ...weight, id: 'w2', weightKg: 4.8 }],
});

function writeEverything(snapshot: AppSnapshot): string {
  const [patient] = snapshot.members;
  const report = prepareReport(snapshot, {
    patient,
    viewer: undefined,
    untilIso: FIRST_DAY,
    days: 30,
    locale: 'en',
  });
  const { courses, slots, periodLabel, options, model } = report;
  const { allAlerts } = evaluateCabinetClinicalSafety(
    snapshot.medications,
    snapshot.cabinetMedicines,
    snapshot.members,
  );
  return [
    generateDoctorReportHtml(patient, courses, slots, periodLabel, options),
    generateDoctorReportCsv(patient, slots, new Map(courses.map((one) => [one.id, one])), options),
    buildPlainTextSummary(model, 30, ALL_SECTIONS, 'en'),
    generateCalendarIcs(snapshot, { ...snapshot.calendarSettings, privacyTitleMode: 'FULL' }),
    ...allAlerts.map(({ titleRu, messageRu }) => titleRu + messageRu),
  ].join('\n');
}

const kinds = [
  'members',
  'medications',
  'cabinetMedicines',
  'intakeSlots',
  'careEvents',
  'weightRecords',
] as const;

it.each(kinds)('damaged %s stop no report', (kind) => {
  const [first, ...others] = family[kind];
  const damaged: object[] = damagedCopies(first);
  if (kind === 'members') damaged.push(...damagedCopies(petMeta).map((meta) => ({ ...rex, petMeta: meta })));
  if (kind === 'medications') {
    damaged.push(...damagedCopies(course.schedule).map((one) => ({ ...course, schedule: one })));
  }
  for (const record of damaged) {
    const everything = writeEverything({ ...family, [kind]: [record, ...others] });
    expect(everything, JSON.stringify(record)).toContain('Вольтарен');
  }
});
