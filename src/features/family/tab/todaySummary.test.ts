import { describe, expect, it } from 'vitest';
import type { LocaleCode } from '@/core/languages';
import type { CareEvent, WeightRecord } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { aCourse, aMember, aSlot, aSnapshot, FIRST_DAY } from '../../../../tests/fixtures/smallFamily';
import { viewFamily } from './familyView';
import { getRoleSubtitle } from './getRoleSubtitle';
import { summarizeToday } from './todaySummary';

const viewer = aMember({ id: 'viewer', name: 'Viewer' });
const anna = aMember({ role: 'MEMBER_WITH_DEVICE', isCurrentUser: false });
const rex = aMember({
  id: 'rex',
  name: 'Rex',
  role: 'PET_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});

interface Records {
  courses?: Course[];
  slots?: IntakeSlot[];
  careEvents?: CareEvent[];
  weightRecords?: WeightRecord[];
  now?: string;
}

function summaryOf(
  member: FamilyMember,
  { courses = [], slots = [], now = '00:30', ...records }: Records,
  locale: LocaleCode = 'en',
) {
  const snapshot = aSnapshot({
    members: [viewer, member],
    medications: courses,
    intakeSlots: slots,
    ...records,
  });
  return summarizeToday(member, viewFamily(snapshot, viewer, FIRST_DAY, now), locale);
}

const slotsOf = (...statuses: IntakeSlot['status'][]) =>
  statuses.map((status, index) => aSlot({ status, scheduledTimeIso: `0${index + 1}:00` }));
const hidden = aMember({ ...anna, intakeVisibility: 'PRIVATE' });

describe('a person', () => {
  it.each<[string, FamilyMember, Records, string, string]>([
    ['private', hidden, { slots: slotsOf('MISSED') }, 'Intakes hidden · Private mode', 'muted'],
    [
      'missed',
      anna,
      { slots: slotsOf('TAKEN', 'MISSED', 'DUE') },
      'Today: 3 due · 1 missed (02:00)',
      'error',
    ],
    [
      'missed without a time',
      anna,
      { slots: [aSlot({ status: 'MISSED', scheduledTimeIso: null })] },
      'Today: 1 due · 1 missed',
      'error',
    ],
    ['begun', anna, { slots: slotsOf('TAKEN', 'DUE', 'UPCOMING') }, 'Today: 1/3 taken · on track', 'success'],
    ['planned', anna, { slots: slotsOf('UPCOMING') }, 'Today: 1 dose scheduled', 'muted'],
    [
      'begun, with a dose that is a little late',
      anna,
      { slots: slotsOf('TAKEN', 'DUE'), now: '02:14' },
      'Today: 1/2 taken · on track',
      'success',
    ],
    [
      'begun, with a dose left open',
      anna,
      { slots: slotsOf('TAKEN', 'DUE', 'UPCOMING'), now: '02:15' },
      'At 02:00 · awaiting check-in: 1',
      'error',
    ],
    [
      'put off past midnight, and open again',
      anna,
      {
        slots: [
          aSlot({ status: 'TAKEN' }),
          aSlot({
            dateIso: '2025-03-02',
            oneTimeOverrideDateIso: FIRST_DAY,
            oneTimeOverrideTimeIso: '00:15',
          }),
        ],
      },
      'At 00:15 · awaiting check-in: 1',
      'error',
    ],
    [
      'taken, beside as-needed medicines that nobody took',
      anna,
      {
        slots: [
          aSlot({ status: 'TAKEN' }),
          aSlot({ scheduledTimeIso: null, status: 'PRN' }),
          aSlot({ scheduledTimeIso: null, status: 'DUE' }),
        ],
        now: '23:00',
      },
      'Today: 1/1 taken · on track',
      'success',
    ],
    ['paused', anna, { courses: [aCourse({ status: 'PAUSED' })] }, 'No intakes scheduled today', 'muted'],
  ])('%s', (_, member, records, text, tone) => {
    expect(summaryOf(member, { courses: [aCourse()], ...records })).toEqual({ text, tone });
  });

  it('who keeps only one course to himself is seen without it', () => {
    const secret = aCourse({ id: 'secret', visibility: 'PRIVATE' });
    const slots = [...slotsOf('TAKEN'), aSlot({ medicationId: 'secret', status: 'MISSED' })];
    expect(summaryOf(anna, { courses: [aCourse(), secret], slots }).text).toBe('Today: 1/1 taken · on track');
  });
});

describe('a pet', () => {
  const weight = (dateIso: string, weightKg: number) => ({
    id: `${dateIso} ${weightKg}`,
    memberId: 'rex',
    dateIso,
    weightKg,
    note: '',
    updatedAtEpochMs: 0,
  });
  const visit = (dateIso: string, status: CareEvent['status'] = 'SCHEDULED'): CareEvent => ({
    id: dateIso,
    type: 'VET_VISIT',
    title: 'Vet',
    memberId: 'rex',
    responsibleId: 'viewer',
    dateIso,
    timeIso: '',
    repeatDays: null,
    status,
    updatedAtEpochMs: 0,
  });
  const courses = [aCourse({ memberId: 'rex' }), aCourse({ id: 'other', memberId: 'rex' })];

  it('joins weight, medicine and care', () => {
    const weightRecords = [weight('2025-02-01', 4), weight('2025-03-01', 4.2), weight('2025-03-01', 4.5)];
    const careEvents = [visit('2025-01-02', 'DONE'), visit('2025-04-01'), visit('2025-03-05')];
    const records = { courses, weightRecords, careEvents };
    expect(summaryOf(rex, records).text).toBe('Weight 4.50 kg · courses: 2 · Mar 5 care');
    const given = aSlot({ id: 'given', memberId: 'rex', scheduledTimeIso: '07:00', status: 'TAKEN' });
    const slots = [given, aSlot({ memberId: 'rex' })];
    expect(summaryOf(rex, { ...records, slots }, 'ru').text).toMatch(/4,50 .* 08:00/);
  });

  it('of which nothing is known says what can be kept', () => {
    expect(summaryOf(rex, {}).text).toBe('Vet passport, weight, and care events');
  });
});

it.each<[Partial<FamilyMember>, FamilyMember[], string]>([
  [{ role: 'HELPER' }, [], 'Caregiver · Shared cabinet (no feed)'],
  [
    { role: 'CHILD_NO_DEVICE', hasOwnDevice: false },
    [aMember({ name: 'Anna Maria' })],
    'No device · Managed by Anna',
  ],
  [{ role: 'CHILD_NO_DEVICE', hasOwnDevice: false }, [], 'No device · Managed by organizer'],
  [{ role: 'PET_NO_DEVICE', petMeta: { species: 'Cat', breed: ' ', clinicName: 'Vet' } }, [], 'Vet'],
  [{ role: 'PET_NO_DEVICE' }, [], 'Pet profile'],
])('role line %#', (member, others, text) => {
  expect(getRoleSubtitle(aMember(member), others, 'en')).toBe(text);
});
