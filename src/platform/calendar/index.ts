import {
  CalendarAccessLevel,
  createCalendar,
  EntityTypes,
  ExpoCalendar,
  ExpoCalendarEvent,
  getCalendars,
  listEvents,
  SourceType,
} from 'expo-calendar';
import type { Calendar } from './types';

export const calendar: Calendar = {
  isSupported: true,
  async listCalendars() {
    const calendars = await getCalendars(EntityTypes.EVENT);
    return calendars.map(({ id, title, name, allowsModifications }) => ({
      id,
      title,
      name: name ?? null,
      allowsModifications,
    }));
  },
  async createCalendar({ name, color, sourceName, ownerAccount }) {
    const created = await createCalendar({
      title: name,
      name,
      color,
      entityType: EntityTypes.EVENT,
      source: { isLocalAccount: true, name: sourceName, type: SourceType.LOCAL },
      ownerAccount,
      accessLevel: CalendarAccessLevel.OWNER,
    });
    return created.id;
  },
  async listEvents(calendarId, startMs, endMs) {
    const events = await listEvents([calendarId], new Date(startMs), new Date(endMs));
    return events.map(({ id, title, notes, startDate }) => ({
      id,
      title: title ?? '',
      notes: notes ?? '',
      startMs: new Date(startDate).getTime(),
    }));
  },
  async createEvent(calendarId, { title, notes, startMs, endMs, alarmOffsets }) {
    const target = await ExpoCalendar.get(calendarId);
    await target.createEvent({
      title,
      notes,
      startDate: new Date(startMs),
      endDate: new Date(endMs),
      alarms: alarmOffsets.map((relativeOffset) => ({ relativeOffset })),
    });
  },
  async updateEvent(eventId, { startMs, endMs, ...texts }) {
    const event = await ExpoCalendarEvent.get(eventId);
    await event.update({ ...texts, startDate: new Date(startMs), endDate: new Date(endMs) });
  },
  async deleteEvent(eventId) {
    const event = await ExpoCalendarEvent.get(eventId);
    await event.delete();
  },
};
