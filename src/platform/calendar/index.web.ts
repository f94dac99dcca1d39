import type { Calendar, DeviceCalendar, DeviceCalendarEvent } from './types';

/** A browser reaches no calendar of the device. This one lives as long as the page. */
const calendars = new Map<string, { calendar: DeviceCalendar; events: DeviceCalendarEvent[] }>();

function getEvents(calendarId: string): DeviceCalendarEvent[] {
  const found = calendars.get(calendarId);
  if (!found) throw new Error(`There is no calendar ${calendarId}`);
  return found.events;
}

export const calendar: Calendar = {
  listCalendars: async () => [...calendars.values()].map((entry) => entry.calendar),
  async createCalendar({ name }) {
    const id = `page-${calendars.size + 1}`;
    calendars.set(id, { calendar: { id, title: name, name, allowsModifications: true }, events: [] });
    return id;
  },
  listEvents: async (calendarId, startMs, endMs) =>
    getEvents(calendarId).filter((event) => event.startMs >= startMs && event.startMs <= endMs),
  async createEvent(calendarId, { title, notes, startMs }) {
    getEvents(calendarId).push({ title, notes, startMs });
  },
};
