export interface DeviceCalendar {
  id: string;
  title: string;
  name: string | null;
  allowsModifications: boolean;
}

export interface NewDeviceCalendar {
  /** Title and name of the calendar. */
  name: string;
  color: string;
  /** Name of the local account that holds it. */
  sourceName: string;
  ownerAccount: string;
}

export interface DeviceCalendarEvent {
  id: string;
  title: string;
  notes: string;
  startMs: number;
}

export interface NewDeviceCalendarEvent extends Omit<DeviceCalendarEvent, 'id'> {
  endMs: number;
  /** Minutes relative to the start, such as -15. */
  alarmOffsets: readonly number[];
}

/** Texts that are absent stay as they are. */
export type DeviceCalendarEventChanges = Pick<NewDeviceCalendarEvent, 'startMs' | 'endMs'> &
  Partial<Pick<NewDeviceCalendarEvent, 'title' | 'notes'>>;

/** The device's calendars for events; the permission is asked for through `permissions`. */
export interface Calendar {
  /** False where the device's calendar is out of reach: screens then offer the calendar file alone. */
  readonly isSupported: boolean;
  listCalendars(): Promise<DeviceCalendar[]>;
  /** Gives the new calendar's id. */
  createCalendar(calendar: NewDeviceCalendar): Promise<string>;
  listEvents(calendarId: string, startMs: number, endMs: number): Promise<DeviceCalendarEvent[]>;
  createEvent(calendarId: string, event: NewDeviceCalendarEvent): Promise<void>;
  updateEvent(eventId: string, changes: DeviceCalendarEventChanges): Promise<void>;
  deleteEvent(eventId: string): Promise<void>;
}
