import { beforeEach, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { aCourse, aMedicine, aMember, aSlot } from '../../../../tests/fixtures/smallFamily';
import { generateDoctorReportCsv, sanitizeCsvCell } from './csvFile';

beforeEach(() => void syncI18nLocale('en'));

it.each([
  ['', '""'],
  ['  two  words ', '"two  words"'],
  ['a;b\r\n\n;c', '"a b c"'],
  ['say "when"', '"say ""when"""'],
  ['+12', '"+12"'],
  ['-5', '"-5"'],
  ['0,5', '"0,5"'],
  ['-5 mg', '"\'-5 mg"'],
  ['+7 days', '"\'+7 days"'],
  ['-1-1', '"\'-1-1"'],
  ['=HYPERLINK("http://evil.example";"x")', '"\'=HYPERLINK(""http://evil.example"" ""x"")"'],
  ['\t@SUM(A1)', '"\'@SUM(A1)"'],
  [';=1+1', '"\'=1+1"'],
])('writes the cell %j as %s', (text, cell) => {
  expect(sanitizeCsvCell(text)).toBe(cell);
});

const course = aCourse({ doseAmount: 0.5, doseUnit: 'MG' });
const coursesById = new Map([[course.id, course]]);
const slots = [
  aSlot({ oneTimeOverrideTimeIso: '09:00', status: 'TAKEN', takenAtIso: '9:10', actualDoseAmount: 2 }),
  aSlot({ status: 'TAKEN', scheduledTimeIso: null, takenAtIso: 'noon' }),
  aSlot({ status: 'MISSED', skipReason: 'FORGOT', note: '=1+1' }),
  aSlot({ status: 'MISSED', medicationId: 'gone' }),
];

it('writes a row for each intake, in the given order', () => {
  const csv = generateDoctorReportCsv(aMember({ name: 'Anna; "A"\r\n=1+1' }), slots, coursesById, {
    cabinetMedicines: [aMedicine({ inn: 'Paracetamolum' })],
  });
  expect(csv.split('\n')).toEqual([
    '\uFEFF"# Kalvio · Anna; ""A"" =1+1"',
    expect.stringMatching(/^# Disclaimer: Kalvio is not a medical/),
    'Date;Scheduled;Actual;Deviation (min);Medication;INN;Dose;Status;Skip reason;Note',
    '"Mar 3, 2025";"08:00";"09:10";"+10";"Paracetamol";"Paracetamolum";"2 MG";"Taken";"";""',
    '"Mar 3, 2025";"PRN";"noon";"";"Paracetamol";"Paracetamolum";"0.5 MG";"Taken";"";""',
    '"Mar 3, 2025";"08:00";"";"";"Paracetamol";"Paracetamolum";"0.5 MG";"Missed";"Forgot to take";"\'=1+1"',
    '"Mar 3, 2025";"08:00";"";"";"gone";"";"";"Missed";"";""',
  ]);
});

it('leaves out the columns that were not asked for', () => {
  const csv = generateDoctorReportCsv(aMember(), slots, coursesById, {
    lng: 'RU',
    includeActualTime: false,
    includeSkipReasons: false,
  });
  expect(csv.split('\n').slice(2, 4)).toEqual([
    'Дата;По плану;Препарат;МНН;Доза;Статус;Заметка',
    '"03.03.2025";"08:00";"Paracetamol";"Paracetamol";"2 MG";"Принято";""',
  ]);
  expect(generateDoctorReportCsv(aMember(), [], coursesById).split('\n')).toHaveLength(3);
});
