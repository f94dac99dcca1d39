import { beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_CALENDAR_SETTINGS } from '@/domain/records/settings';
import { calendar } from '@/platform/calendar';
import type { DeviceCalendar } from '@/platform/calendar/types';
import { permissions } from '@/platform/permissions';
import { syncCareEventToNativeCalendar } from './syncCareEvent';

const request = vi.spyOn(permissions, 'request');
const listCalendars = vi.spyOn(calendar, 'listCalendars');
const createCalendar = vi.spyOn(calendar, 'createCalendar');
const createEvent = vi.spyOn(calendar, 'createEvent');

beforeEach(() => {
  vi.resetAllMocks();
  vi.spyOn(console, 'warn').mockReturnValue();
  request.mockResolvedValue({ granted: true, status: 'granted', canAskAgain: true });
  listCalendars.mockResolvedValue([]);
  createCalendar.mockResolvedValue('new');
  createEvent.mockResolvedValue();
});

const vaccination = { id: 'care_1', title: 'Rabies', dateIso: '2026-03-12', timeIso: '09:30' };
const settings = { ...DEFAULT_CALENDAR_SETTINGS, targetCalendarName: 'Home' };
const at = (time: string) => new Date(`2026-03-12T${time}`).getTime();

it('names nobody and leaves the reminding to the app, unless the family chose otherwise', async () => {
  expect(await syncCareEventToNativeCalendar(vaccination, 'Rex', settings)).toEqual({ ok: true });
  const open = { ...settings, privacyTitleMode: 'FULL', preventDuplicateReminders: false } as const;
  await syncCareEventToNativeCalendar(vaccination, 'Rex', open);
  await syncCareEventToNativeCalendar({ ...vaccination, id: '', timeIso: '', notes: 'Room 4' }, 'Rex', open);
  expect(createEvent.mock.calls).toEqual([
    [
      'new',
      {
        title: 'Kalvio · Care event',
        notes:
          'Scheduled Kalvio event (title and member hidden by privacy setting).\n[kalvio-ref:care:care_1]',
        startMs: at('09:30'),
        endMs: at('10:00'),
        alarmOffsets: [],
      },
    ],
    [
      'new',
      {
        title: 'Rabies · Rex',
        notes: 'Created from Kalvio\n[kalvio-ref:care:care_1]',
        startMs: at('09:30'),
        endMs: at('10:00'),
        alarmOffsets: [-15],
      },
    ],
    [
      'new',
      {
        title: 'Rabies · Rex',
        notes: 'Room 4',
        startMs: at('10:00'),
        endMs: at('10:30'),
        alarmOffsets: [-15],
      },
    ],
  ]);
});

const aCalendar = (title: string, overrides: Partial<DeviceCalendar> = {}): DeviceCalendar => ({
  id: title,
  title,
  name: null,
  allowsModifications: true,
  ...overrides,
});
const holidays = aCalendar('Holidays', { allowsModifications: false });

it.each([
  ['of the chosen name', [holidays, aCalendar('Home'), aCalendar('Kalvio')], 'Home'],
  ['whose inner name was chosen', [aCalendar('Shown', { name: 'Home' })], 'Shown'],
  ['of the app', [aCalendar('Work'), aCalendar('Kalvio')], 'Kalvio'],
  ['made for it', [aCalendar('Work')], 'new'],
])('writes to the calendar %s', async (_, calendars, expected) => {
  listCalendars.mockResolvedValue(calendars);
  await syncCareEventToNativeCalendar(vaccination, 'Rex', settings);
  expect(createEvent).toHaveBeenCalledWith(expected, expect.anything());
});

it('takes any calendar that can be written to when none can be made', async () => {
  createCalendar.mockRejectedValue(new Error('no local account'));
  listCalendars.mockResolvedValue([holidays, aCalendar('Work')]);
  await syncCareEventToNativeCalendar(vaccination, 'Rex', settings);
  expect(createEvent).toHaveBeenCalledWith('Work', expect.anything());

  listCalendars.mockResolvedValue([holidays]);
  expect(await syncCareEventToNativeCalendar(vaccination, 'Rex', settings)).toEqual({
    ok: false,
    reason: 'permission',
  });
});

it('writes nothing without the permission or a date', async () => {
  const undated = { ...vaccination, dateIso: '2026-02-30' };
  expect(await syncCareEventToNativeCalendar(undated, 'Rex', settings)).toEqual({
    ok: false,
    reason: 'invalid_date',
  });
  request.mockResolvedValue({ granted: false, status: 'denied', canAskAgain: false });
  expect(await syncCareEventToNativeCalendar(vaccination, 'Rex', settings)).toEqual({
    ok: false,
    reason: 'permission',
  });
  expect(createEvent).not.toHaveBeenCalled();
});
