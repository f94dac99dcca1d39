import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { CalendarSettings } from '@/domain/records/settings';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { calendar } from '@/platform/calendar';
import type { DeviceCalendarEvent, NewDeviceCalendarEvent } from '@/platform/calendar/types';
import { permissions } from '@/platform/permissions';
import { aCourse, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { syncSnapshotToNativeCalendar } from './syncSnapshot';

const TODAY = '2026-03-05';
const request = vi.spyOn(permissions, 'request');
const listEvents = vi.spyOn(calendar, 'listEvents');
const createEvent = vi.spyOn(calendar, 'createEvent');

/** What stands in the device's calendar. */
let events: (DeviceCalendarEvent & NewDeviceCalendarEvent)[] = [];

const add = async (_: string, event: NewDeviceCalendarEvent) =>
  void events.push({ ...event, id: `${events.length}` });

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${TODAY}T12:00`), toFake: ['Date'] });
  syncI18nLocale('en');
  events = [];
  request.mockResolvedValue({ granted: true, status: 'granted', canAskAgain: true });
  vi.spyOn(calendar, 'listCalendars').mockResolvedValue([
    { id: 'own', title: 'Kalvio', name: null, allowsModifications: true },
  ]);
  listEvents.mockImplementation(async (_, startMs, endMs) =>
    events.filter((event) => event.startMs >= startMs && event.startMs <= endMs),
  );
  createEvent.mockImplementation(add);
  vi.spyOn(calendar, 'updateEvent').mockImplementation(async (id, changes) => {
    events = events.map((event) => (event.id === id ? { ...event, ...changes } : event));
  });
  vi.spyOn(calendar, 'deleteEvent').mockImplementation(async (id) => {
    events = events.filter((event) => event.id !== id);
  });
});
afterEach(() => void vi.useRealTimers());

const visit = (overrides: Partial<CareEvent> = {}): CareEvent => ({
  id: 'visit',
  type: 'DOCTOR_VISIT',
  title: 'Dentist',
  memberId: 'member_anna',
  responsibleId: '',
  dateIso: addDays(TODAY, 200),
  timeIso: '09:00',
  repeatDays: null,
  status: 'SCHEDULED',
  updatedAtEpochMs: 0,
  ...overrides,
});

const family = aSnapshot({
  medications: [aCourse({ doseAmount: 0.5 })],
  intakeSlots: [aSlot({ id: 'slot', dateIso: TODAY, oneTimeOverrideDateIso: addDays(TODAY, 1) })],
  careEvents: [visit()],
});
const sync = (settings: Partial<CalendarSettings> = {}, snapshot: AppSnapshot = family) =>
  syncSnapshotToNativeCalendar(snapshot, { ...family.calendarSettings, ...settings });
const open = { privacyTitleMode: 'FULL', preventDuplicateReminders: false } as const;

it('writes each event once, however far ahead it lies', async () => {
  expect(await sync(open)).toMatchObject({ ok: true, created: 2 });
  expect(events).toMatchObject([
    {
      title: 'Dentist · Anna',
      notes: 'Kalvio care event\n[kalvio-ref:care:visit]',
      startMs: new Date(`${addDays(TODAY, 200)}T09:00`).getTime(),
      endMs: new Date(`${addDays(TODAY, 200)}T09:30`).getTime(),
      alarmOffsets: [-15],
    },
    {
      title: 'Paracetamol · Anna',
      notes: 'Paracetamol (0.5 tab.)\n[kalvio-ref:slot:slot]',
      startMs: new Date('2026-03-06T08:00').getTime(),
      endMs: new Date('2026-03-06T08:15').getTime(),
      alarmOffsets: [-5],
    },
  ]);
  expect(await sync(open)).toMatchObject({ ok: true, created: 0 });
  expect(await sync()).toMatchObject({ ok: true, created: 0 });
});

it('lets what it wrote follow the family, and leaves the rest', async () => {
  const tomorrow = { dateIso: addDays(TODAY, 1) };
  const ofToday = { id: 'earlier', dateIso: TODAY, timeIso: '09:00' };
  await sync(open, {
    ...family,
    intakeSlots: [aSlot(tomorrow)],
    careEvents: [visit(), visit({ id: 'vaccine' }), visit(ofToday)],
  });
  const others = '[kalvio-ref:care:on_another_phone]';
  await add('', { title: '', notes: others, startMs: Date.now() + 1, endMs: 0, alarmOffsets: [] });
  events = events.map((event) => ({ ...event, notes: `Room 4\n${event.notes}` }));

  const changed = {
    ...family,
    intakeSlots: [aSlot({ ...tomorrow, scheduledTimeIso: '09:00' })],
    careEvents: [
      visit({ dateIso: addDays(TODAY, 3) }),
      visit({ id: 'vaccine', status: 'DONE' }),
      visit({ ...ofToday, status: 'DONE' }),
    ],
  };
  expect(await sync(open, changed)).toEqual({ ok: true, created: 1, followed: 3 });
  expect(events).toMatchObject([
    { notes: expect.stringMatching(/^Room 4.*visit\]$/s), startMs: new Date('2026-03-08T09:00').getTime() },
    { notes: expect.stringContaining('earlier') },
    { notes: expect.stringContaining(others) },
    { title: 'Paracetamol · Anna', startMs: new Date('2026-03-06T09:00').getTime() },
  ]);
  expect(events).toHaveLength(4);

  await sync({}, changed);
  expect([events[0]?.title, events[3]?.title]).toEqual(['Kalvio · Care event', 'Kalvio · Scheduled dose']);
});

const hidden = {};
const renamed = { ...family, careEvents: [visit({ title: 'Orthodontist' })] };
const memberRenamed = aSnapshot({ ...family, members: [aMember({ name: 'Mum' })] });
const moved = { ...family, careEvents: [visit({ dateIso: addDays(TODAY, 3) })] };

it.each<[string, object, string, object, AppSnapshot, string]>([
  ['his own title', hidden, 'Dr. Lee', hidden, moved, 'Dr. Lee'],
  ['his own title, like those of the app', open, 'Dr. Lee · room 4', open, moved, 'Dr. Lee · room 4'],
  ['his own title, once names are hidden', open, 'Dr. Lee', hidden, family, 'Dr. Lee'],
  ['half of the title without names', hidden, 'Kalvio · teeth', hidden, moved, 'Kalvio · teeth'],
  ['what he added', open, '* · room 4', open, moved, 'Dentist · Anna · room 4'],
  ['what he added, without the names', open, '*, room 4', hidden, family, 'Kalvio · Care event, room 4'],
  ['what he added, with the names', hidden, '*, room 4', open, family, 'Dentist · Anna, room 4'],
  ['nothing of a former title', open, '*', open, renamed, 'Orthodontist · Anna'],
  ['nothing of a former title that is hidden', open, '*', hidden, renamed, 'Kalvio · Care event'],
  ["nothing of a member's former name", open, '*', open, memberRenamed, 'Dentist · Mum'],
])(
  'of a visit that the user has changed there, keeps %s',
  async (_, before, title, after, later, expected) => {
    await sync(before);
    const [event] = events;
    const written = {
      title: title.replace('*', event?.title ?? ''),
      notes: `Bring the X-ray\n${event?.notes}`,
    };
    events = events.map((other) => (other === event ? { ...other, ...written } : other));
    await sync(after, later);
    expect(events[0]?.title).toBe(expected);
    expect(events[0]?.notes).toMatch(/^Bring the X-ray\n.*\n\[kalvio-ref:care:visit\]$/);
    expect(await sync(after, later)).toMatchObject({ created: 0, followed: 0 });
    const [{ dateIso = '' } = {}] = later.careEvents;
    expect(events[0]?.startMs).toBe(new Date(`${dateIso}T09:00`).getTime());
  },
);

it("hides what the notes tell of a visit or a dose, also where the title is the user's own", async () => {
  const noted = { ...family, careEvents: [visit({ notes: 'Biopsy' })] };
  await sync(open, noted);
  events = events.map((event) => ({ ...event, title: 'At ten' }));
  await sync({}, noted);
  expect(events.map(({ title, notes }) => `${title}: ${notes.split('\n')[0]}`)).toEqual([
    'At ten: Kalvio event',
    'At ten: Scheduled Kalvio dose',
  ]);
});

it('tells the present dose, also of a medicine that has two courses', async () => {
  await sync(open);
  events = events.map((event) => ({ ...event, notes: event.notes.replace('\n', ', with water (cold)\n') }));
  const course = aCourse({ doseAmount: 0.25 });
  const second = { ...course, id: 'second', doseAmount: 2 };
  const [slot] = family.intakeSlots;
  const intakeSlots = [slot, { ...slot, id: 'second', medicationId: 'second' }];
  await sync(open, { ...family, medications: [course, second], intakeSlots });
  expect(events.slice(1).map(({ notes }) => notes.split('\n[')[0])).toEqual([
    'Paracetamol (0.25 tab.), with water (cold)',
    'Paracetamol (2 tab.)',
  ]);
});

it('says what the app says in its present language', async () => {
  await sync();
  syncI18nLocale('ru');
  await sync();
  expect(events.map(({ title }) => title)).toEqual([
    'Kalvio · Событие ухода',
    'Kalvio · Приём по расписанию',
  ]);
});

it('names nobody and sets no alarms, unless the family chose otherwise', async () => {
  await sync();
  expect(events).toMatchObject([
    { title: 'Kalvio · Care event', notes: 'Kalvio event\n[kalvio-ref:care:visit]', alarmOffsets: [] },
    {
      title: 'Kalvio · Scheduled dose',
      notes: 'Scheduled Kalvio dose\n[kalvio-ref:slot:slot]',
      alarmOffsets: [],
    },
  ]);
});

it('knows an event without a reference by its title, where titles tell something', async () => {
  await sync(open);
  events = events.map((event) => ({ ...event, notes: '', startMs: event.startMs + 30_000 }));
  expect(await sync(open)).toMatchObject({ ok: true, created: 0 });

  await sync();
  events = events.map((event) => ({ ...event, notes: '' }));
  expect(await sync()).toMatchObject({ ok: true, created: 2 });
});

it('writes the next 14 intakes, and the events of members who are gone', async () => {
  const intakeSlots = Array.from({ length: 20 }, (_, index) =>
    aSlot({ id: `${index}`, dateIso: addDays(TODAY, 19 - index) }),
  );
  await sync(open, { ...family, intakeSlots, careEvents: [visit({ memberId: 'gone' })] });
  expect(events).toHaveLength(15);
  expect(events[0]?.title).toBe('Dentist · Family');
  expect(events[1]?.notes).toContain('slot:19]');
  expect(events[14]?.notes).toContain('slot:6]');
});

it('writes nothing without the permission, and everything when the calendar cannot be read', async () => {
  request.mockResolvedValue({ granted: false, status: 'denied', canAskAgain: false });
  expect(await sync()).toEqual({ ok: false, created: 0, reason: 'permission' });
  expect(events).toEqual([]);

  request.mockResolvedValue({ granted: true, status: 'granted', canAskAgain: true });
  vi.spyOn(console, 'warn').mockReturnValue();
  listEvents.mockRejectedValue(new Error('busy'));
  await sync();
  expect(await sync()).toMatchObject({ ok: true, created: 2 });
});

it('fails when an event cannot be written, and keeps those before it', async () => {
  createEvent.mockImplementationOnce(add);
  createEvent.mockRejectedValueOnce(new Error('full'));
  await expect(sync()).rejects.toThrow('full');
  expect(events).toHaveLength(1);
  expect(await sync()).toMatchObject({ ok: true, created: 1 });
});
