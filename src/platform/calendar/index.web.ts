import type { Calendar, DeviceCalendar, DeviceCalendarEvent } from './types';

const calendars: DeviceCalendar[] = [];
const events = new Map<string, DeviceCalendarEvent[]>();

export const calendar: Calendar = {
  listCalendars: async () => [...calendars],
  async createCalendar({ name }) {
    const id = String(calendars.length + 1);
    calendars.push({ id, title: name, name, allowsModifications: true });
    return id;
  },
  listEvents: async (calendarId, startMs, endMs) =>
    (events.get(calendarId) ?? []).filter((event) => event.startMs >= startMs && event.startMs <= endMs),
  async createEvent(calendarId, { title, notes, startMs }) {
    events.set(calendarId, [...(events.get(calendarId) ?? []), { title, notes, startMs }]);
  },
};
