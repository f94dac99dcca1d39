import { logger } from '@/core/logger';
import { calendar } from '@/platform/calendar';
import type { DeviceCalendar } from '@/platform/calendar/types';
import { permissions } from '@/platform/permissions';

/** What the app's calendar is called where the family has no name for it. */
const DEFAULT_NAME = 'Kalvio';

/**
 * Gives the device's calendar that the family's events go to, and asks for the permission on the way. Null without it,
 * and where there is no calendar to write to.
 *
 * 1. It is the one of the given name, or one called "Kalvio".
 * 2. Otherwise it is made.
 * 3. Where none can be made, the device's first calendar that takes events stands in.
 */
export async function ensureKalvioCalendarId(targetName: string): Promise<string | null> {
  const name = targetName || DEFAULT_NAME;
  const { status } = await permissions.request('calendar');
  if (status !== 'granted') return null;

  const calendars = await calendar.listCalendars();
  const own = findOwn(calendars, name);
  if (own) return own.id;

  try {
    return await calendar.createCalendar({
      name,
      color: '#005050',
      sourceName: 'Kalvio',
      ownerAccount: 'personal',
    });
  } catch (error) {
    logger.warn('Calendar', String(error));
    return calendars.find(({ allowsModifications }) => allowsModifications)?.id ?? null;
  }
}

/** Gives the calendar of that name or the app's own, where there is one and it may be read already. */
export async function findKalvioCalendarId(targetName: string): Promise<string | null> {
  const { granted } = await permissions.read('calendar');
  if (!granted) return null;
  return findOwn(await calendar.listCalendars(), targetName || DEFAULT_NAME)?.id ?? null;
}

function findOwn(calendars: readonly DeviceCalendar[], wanted: string): DeviceCalendar | undefined {
  return calendars.find(({ title, name }) => title === wanted || name === wanted || title === DEFAULT_NAME);
}
