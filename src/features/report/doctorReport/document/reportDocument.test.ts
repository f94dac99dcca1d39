// @vitest-environment jsdom
import { beforeEach, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { aCourse, aMember, aSlot } from '../../../../../tests/fixtures/smallFamily';
import type { DoctorReportOptions } from '../reportModel';
import { ageInYears } from './ageInYears';
import { generateDoctorReportHtml } from './reportDocument';

beforeEach(() => void syncI18nLocale('en'));

interface Report extends DoctorReportOptions {
  member?: FamilyMember;
  courses?: Course[];
  slots?: IntakeSlot[];
}

function writeReport({ member = aMember(), courses = [], slots = [], ...options }: Report = {}) {
  const period = { untilIso: '2026-03-01', ...options };
  return generateDoctorReportHtml(member, courses, slots, 'Last 30 days', period);
}

function openReport(report?: Report) {
  const page = new DOMParser().parseFromString(writeReport(report), 'text/html');
  const textsOf = (selector: string) =>
    [...page.querySelectorAll(selector)].map(({ textContent }) => textContent?.replace(/\s+/g, ' ').trim());
  return { page, textsOf, headings: textsOf('h2') };
}

const HOSTILE = `</style></title><script>alert("1 & 2")</script><b class='x'>`;
const alert: ClinicalAlert = {
  id: '1',
  kind: 'INTERACTION',
  severity: 'high',
  memberId: '',
  memberName: '',
  involvedCourseIds: [],
  involvedCourseNames: [],
  involvedCabinetIds: [],
  titleRu: HOSTILE,
  messageRu: HOSTILE,
  adviceRu: HOSTILE,
  substanceLabelsRu: [],
};
const full: Report = {
  member: aMember({
    name: HOSTILE,
    role: 'PET_NO_DEVICE',
    allergies: [HOSTILE, 'dust'],
    notes: HOSTILE,
    petMeta: { species: HOSTILE, breed: HOSTILE, targetWeightMinKg: 4, targetWeightMaxKg: 5.5 },
  }),
  courses: [
    aCourse({
      name: HOSTILE,
      schedule: {
        kind: 'COURSE',
        takeDays: 21,
        pauseDays: 7,
        repeatCount: 2,
        pauseStartMode: 'FROM_PLANNED_CYCLE_END',
        times: [HOSTILE],
        titrationSteps: [{ doseAmount: 2, durationValue: 3, isCycles: false }],
      },
    }),
  ],
  slots: [
    aSlot({ status: 'MISSED', skipReason: 'FORGOT', note: HOSTILE }),
    aSlot({ status: 'TAKEN', takenAtIso: HOSTILE }),
  ],
  careEvents: [
    {
      id: '1',
      type: 'VET_VISIT',
      title: HOSTILE,
      memberId: 'member_anna',
      responsibleId: '',
      dateIso: '2026-04-01',
      timeIso: HOSTILE,
      repeatDays: null,
      status: 'SCHEDULED',
      notes: HOSTILE,
      updatedAtEpochMs: 0,
    },
  ],
  weightRecords: [
    {
      id: '1',
      memberId: 'member_anna',
      dateIso: '2026-02-01',
      weightKg: 5,
      note: HOSTILE,
      updatedAtEpochMs: 0,
    },
    { id: '2', memberId: 'member_anna', dateIso: '2026-02-20', weightKg: 4.6, note: '', updatedAtEpochMs: 0 },
  ],
  safetyAlerts: [alert],
};

it('takes whatever the family has entered for text', () => {
  const { page, headings, textsOf } = openReport(full);
  expect(page.querySelectorAll('script, [class="x"]')).toHaveLength(0);
  expect(page.querySelectorAll('style')).toHaveLength(1);
  expect(page.title).toBe(`Kalvio Report — ${HOSTILE}`);
  expect(page.querySelector('h1')?.textContent).toBe(HOSTILE);
  expect(textsOf('.allergies')).toEqual([`Allergies & intolerances: ${HOSTILE}, dust`]);
  expect(headings).toEqual([
    'Reference INN, Allergy & Interaction Check (1)',
    'Active & Recent Courses (1)',
    'Missed Doses & Reasons (1)',
    'Weight Trend · Latest: 4.6 kg (-0.4 kg)',
    'Visits, Labs & Care Events (1)',
    'Intake Log',
  ]);
});

it('leaves out what was not asked for', () => {
  const { headings, textsOf } = openReport({
    ...full,
    includeActualTime: false,
    includeSkipReasons: false,
    includeTitration: false,
    includeCareAndWeight: false,
    includeClinicalSafety: false,
  });
  expect(headings).toEqual(['Active & Recent Courses (1)', 'Intake Log']);
  expect(textsOf('.tile')).toHaveLength(3);
  expect(textsOf('section:last-of-type th')).toHaveLength(6);
  // The note stays without its reason.
  expect(textsOf('section:last-of-type td:last-child')[0]).toBe(HOSTILE);
  expect(textsOf('section td:nth-child(3)')[0]).not.toMatch(/Titration|Cycle:/);
  expect(openReport(full).textsOf('section:nth-of-type(2) td:nth-child(3)')[0]).toMatch(/Titration:.*Cycle:/);
});

it('says where there is nothing to tell', () => {
  const { page, textsOf } = openReport({ sinceIso: '2026-01-30' });
  expect(textsOf('.tile')).toEqual([
    'Adherence—0 of 0 scheduled taken',
    'Missed0No missed doses',
    'Courses in report0Active: 0',
    'On time (±30 min)—No timing data',
  ]);
  expect(textsOf('.meta')).toEqual([
    'Period: Last 30 days (Jan 30, 2026 – Mar 1, 2026) · Adherence: — (0/0)',
  ]);
  expect([...page.querySelectorAll('td.empty')].map((cell) => cell.getAttribute('colspan'))).toEqual([
    '5',
    '7',
  ]);
});

it('writes the last 150 intakes, with the delays that matter', () => {
  const taken = (takenAtIso: string) => aSlot({ status: 'TAKEN', scheduledTimeIso: '08:00', takenAtIso });
  const slots = [
    taken('08:04'),
    taken('07:55'),
    taken('8:05'),
    aSlot({ status: 'MISSED', medicationId: 'gone' }),
  ];
  const log = openReport({ courses: [aCourse()], slots });
  expect(log.textsOf('section:last-of-type td:nth-child(3)')).toEqual([
    '08:04',
    '07:55 (-5 min)',
    '08:05 (+5 min)',
    '—',
  ]);
  expect(log.textsOf('section:last-of-type tr:last-child td')).toEqual([
    'Mar 3, 2025',
    '08:00',
    '—',
    '',
    '—',
    'Missed',
    '—',
  ]);

  const long = openReport({ slots: Array.from({ length: 151 }, () => aSlot()) });
  expect(long.headings.at(-1)).toBe('Intake Log (latest 150 of 151)');
  expect(long.textsOf('section:last-of-type tbody tr')).toHaveLength(150);
});

it.each([
  [17, 'success', '17/20 (85%)'],
  [12, 'warning', '12/20 (60%)'],
  [11, 'error', '11/20 (55%)'],
])('%s of 20 intakes taken are a %s', (count, tone, label) => {
  const slots = Array.from({ length: 20 }, (_, index) =>
    aSlot({ status: index < count ? 'TAKEN' : 'MISSED', takenAtIso: '08:00' }),
  );
  const badge = openReport({ courses: [aCourse()], slots }).page.querySelector('.badge');
  expect([badge?.className, badge?.textContent]).toEqual([`badge ${tone}`, label]);
});

it.each([
  ['2016-02-29', '2026-02-28', 9],
  ['2016-02-29', '2026-03-01', 10],
  ['2026-03-02', '2026-03-01', null],
  ['1890-01-01', '2026-03-01', null],
  ['1.3.2016', '2026-03-01', null],
  [null, '2026-03-01', null],
])('who was born on %s is on %s %s years old', (birth, date, age) => {
  expect(ageInYears(birth, date)).toBe(age);
});

it('is written although older versions left fields out', () => {
  const lacking = <Item extends object>(record: Item): Item[] =>
    Object.keys(record).flatMap((field) => [
      { ...record, [field]: undefined },
      { ...record, [field]: null },
    ]);
  const [course] = full.courses!;
  for (const older of lacking(course!)) writeReport({ ...full, courses: [older] });
  for (const schedule of lacking(course!.schedule)) writeReport({ courses: [{ ...course!, schedule }] });
  for (const slot of lacking(full.slots![0]!)) writeReport({ ...full, slots: [slot] });
  for (const event of lacking(full.careEvents![0]!)) writeReport({ careEvents: [event] });
  for (const member of lacking(full.member!)) writeReport({ ...full, member });
});

it('calls no course active or ongoing that is over, and claims no misses only when all is marked', () => {
  const text = writeReport({
    courses: [aCourse({ endDateIso: '2026-01-20' }), aCourse({ id: 'archived', status: 'ARCHIVED' })],
    slots: [aSlot({ dateIso: '2025-03-04' })],
  });
  for (const truth of ['<td>Completed</td>', 'Active: 0', 'Not marked: 1']) expect(text).toContain(truth);
  for (const untruth of ['<td>Active</td>', 'ongoing', 'No missed doses'])
    expect(text).not.toContain(untruth);
});
