import type { Calendar, DeviceCalendar, DeviceCalendarEvent } from './types';

/** A browser reaches no calendar of the device. This one lives as long as the page, and no screen offers it. */
const calendars: DeviceCalendar[] = [];
const events = new Map<string, DeviceCalendarEvent & { calendarId: string }>();
let lastEventId = 0;

export const calendar: Calendar = {
  isSupported: false,
  listCalendars: async () => [...calendars],
  async createCalendar({ name }) {
    const id = `page-${calendars.length + 1}`;
    calendars.push({ id, title: name, name, allowsModifications: true });
    return id;
  },
  listEvents: async (calendarId, startMs, endMs) =>
    [...events.values()].filter(
      (event) => event.calendarId === calendarId && event.startMs >= startMs && event.startMs <= endMs,
    ),
  async createEvent(calendarId, { title, notes, startMs }) {
    const id = `${++lastEventId}`;
    events.set(id, { id, calendarId, title, notes, startMs });
  },
  async updateEvent(eventId, changes) {
    const event = events.get(eventId);
    if (event) events.set(eventId, { ...event, ...changes });
  },
  deleteEvent: async (eventId) => void events.delete(eventId),
};
