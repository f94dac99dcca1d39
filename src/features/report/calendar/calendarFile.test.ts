import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { IntakeSlot } from '@/domain/records/course';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { aCourse, aMember, aSlot, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { escapeIcsText, generateCalendarIcs } from './calendarFile';

const TODAY = '2026-03-05';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${TODAY}T12:30:12.345`), toFake: ['Date'] });
  syncI18nLocale('en');
});
afterEach(() => void vi.useRealTimers());

const visit = (overrides: Partial<CareEvent> = {}): CareEvent => ({
  id: 'visit',
  type: 'DOCTOR_VISIT',
  title: 'Dentist',
  memberId: 'member_anna',
  responsibleId: '',
  dateIso: TODAY,
  timeIso: '23:45',
  repeatDays: null,
  status: 'SCHEDULED',
  updatedAtEpochMs: 0,
  ...overrides,
});
const slot = (overrides: Partial<IntakeSlot> = {}) => aSlot({ id: 'slot', dateIso: TODAY, ...overrides });

function write(family: Partial<AppSnapshot>, settings: Partial<AppSnapshot['calendarSettings']> = {}) {
  const snapshot = aSnapshot({ medications: [aCourse()], ...family });
  return generateCalendarIcs(snapshot, {
    ...snapshot.calendarSettings,
    privacyTitleMode: 'FULL',
    targetCalendarName: 'Home',
    ...settings,
  });
}

const FIRST_LINES = [
  'BEGIN:VCALENDAR',
  'VERSION:2.0',
  'PRODID:-//Kalvio//Orvane 2.0//EN',
  'CALSCALE:GREGORIAN',
  'X-WR-CALNAME:Home',
];

it('writes an intake and a care event, which may end on the next day', () => {
  const text = write({ intakeSlots: [slot({ scheduledTimeIso: '23:50' })], careEvents: [visit()] });
  expect(text.split('\r\n')).toEqual([
    ...FIRST_LINES,
    'BEGIN:VEVENT',
    'UID:kalvio-slot-slot@kalvio.example',
    'DTSTAMP:20260305T093012Z',
    'DTSTART:20260305T235000',
    'DTEND:20260306T000500',
    'SUMMARY:Kalvio · Anna: Paracetamol',
    'DESCRIPTION:kalvio://intake/slot',
    'BEGIN:VALARM',
    'ACTION:DISPLAY',
    'DESCRIPTION:Kalvio · Anna: Paracetamol',
    'TRIGGER:-PT0M',
    'END:VALARM',
    'END:VEVENT',
    'BEGIN:VEVENT',
    'UID:kalvio-care-visit@kalvio.example',
    'DTSTAMP:20260305T093012Z',
    'DTSTART:20260305T234500',
    'DTEND:20260306T001500',
    'SUMMARY:Kalvio · Anna: Dentist',
    'DESCRIPTION:kalvio://care-event/visit',
    'BEGIN:VALARM',
    'ACTION:DISPLAY',
    'DESCRIPTION:Kalvio · Anna: Dentist',
    'TRIGGER:-PT15M',
    'END:VALARM',
    'END:VEVENT',
    'END:VCALENDAR',
  ]);
});

it.each(['\r\n', '\n', '\r'])('begins no line where a record breaks one: %j', (end) => {
  const linesWith = (broken: string) => {
    const careEvents = [visit({ id: `x${broken}`, title: `x${broken}`, dateIso: `${TODAY}${broken}` })];
    const members = [aMember({ name: `Anna${broken}` })];
    return write({ careEvents, members }, { targetCalendarName: `x${broken}` }).split(/\r\n?|\n/).length;
  };
  expect(linesWith(end)).toBe(linesWith(''));
});

it('of an empty schedule leaves a calendar without events', () => {
  expect(write({}).split('\r\n')).toEqual([...FIRST_LINES, 'END:VCALENDAR']);
  const russian = write({ language: 'RU' }, { targetCalendarName: '' });
  expect(russian).toContain('//RU\r\n');
  expect(russian).toContain('X-WR-CALNAME:Kalvio\r\n');
});

it('escapes names, and leaves long lines whole', () => {
  expect(escapeIcsText('a\\b,c;d:e\r\nf\ng')).toBe('a\\\\b\\,c\\;d:e\\nf\\ng');
  const name = `A;B,C\r\nEND:VEVENT ${'long '.repeat(40)}`;
  const text = write({ medications: [aCourse({ name })], intakeSlots: [slot()] });
  expect(text).toContain(`\r\nSUMMARY:Kalvio · Anna: A\\;B\\,C\\nEND:VEVENT ${'long '.repeat(40)}\r\n`);
  expect(text.split('\r\n')).toHaveLength(19);
});

it('names nobody and nothing when titles are masked', () => {
  const text = write({ intakeSlots: [slot()], careEvents: [visit()] }, { privacyTitleMode: 'MASKED' });
  expect(text).toContain('SUMMARY:Kalvio · Scheduled intake');
  expect(text).toContain('SUMMARY:Kalvio · Care event');
  expect(text).not.toMatch(/Anna|Paracetamol|Dentist/);
});

const secret = aCourse({ id: 'secret', memberId: 'boris', visibility: 'PRIVATE' });
const boris = aMember({ id: 'boris', name: 'Boris', isCurrentUser: false });

it.each<[string, Partial<AppSnapshot>]>([
  ['already taken', { intakeSlots: [slot({ status: 'TAKEN' })] }],
  ['as needed', { intakeSlots: [slot({ scheduledTimeIso: null, oneTimeOverrideTimeIso: '09:00' })] }],
  ['moved into the past', { intakeSlots: [slot({ oneTimeOverrideDateIso: '2026-03-04' })] }],
  ['of a paused course', { intakeSlots: [slot()], medications: [aCourse({ status: 'PAUSED' })] }],
  [
    'of an archived member',
    { intakeSlots: [slot()], careEvents: [visit()], members: [aMember({ isArchived: true })] },
  ],
  [
    "of another's private course",
    {
      members: [aMember(), boris],
      medications: [secret],
      intakeSlots: [slot({ medicationId: 'secret', memberId: 'boris' })],
    },
  ],
  [
    'without a date or a time',
    {
      intakeSlots: [slot({ dateIso: '2026-13-40' }), slot({ scheduledTimeIso: 'noon' })],
      careEvents: [visit({ dateIso: 'soon' })],
    },
  ],
  ['done', { careEvents: [visit({ status: 'DONE' })] }],
])('leaves out what is %s', (_, family) => {
  expect(write(family)).not.toContain('VEVENT');
});

it('takes the next 80 intakes by when they are due, and every care event', () => {
  const intakeSlots = Array.from({ length: 100 }, (_, index) =>
    slot({ id: `${index}`, dateIso: addDays(TODAY, 99 - index) }),
  );
  // Planned for yesterday, due tomorrow.
  const moved = slot({
    id: 'moved',
    dateIso: '2026-03-04',
    oneTimeOverrideDateIso: '2026-03-06',
    oneTimeOverrideTimeIso: '7:00',
  });
  const careEvents = Array.from({ length: 90 }, (_, index) =>
    visit({ id: `${index}`, timeIso: '', memberId: 'gone' }),
  );
  const text = write({ intakeSlots: [...intakeSlots, moved], careEvents });
  const ids = [...text.matchAll(/kalvio-slot-(\w+)@/g)].map(([, id]) => id);
  expect(ids.slice(0, 4)).toEqual(['99', 'moved', '98', '97']);
  expect(ids).toHaveLength(80);
  expect(text.match(/kalvio-care-/g)).toHaveLength(90);
  expect(text).toContain('DTSTART:20260306T070000');
  expect(text).toContain('DTSTART:20260305T100000\r\nDTEND:20260305T103000\r\nSUMMARY:Kalvio · : Dentist');
});
