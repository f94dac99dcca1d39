import { reloadAppAsync } from 'expo';
import { getCalendars } from 'expo-localization';
import { restartInTurn } from '../database/turns';

let zoneAtStart: string | null = null;

/**
 * Has local times follow the phone into another time zone; to be called at the start and on each return to the app.
 *
 * Hermes keeps the zone in which it started, and React Native never tells it of another: after a flight it would
 * plan 08:00 for 10:00. Only a new engine reads the zone anew, so the app's code starts again.
 */
export async function followTimeZone(): Promise<void> {
  const zone = getCalendars()[0]?.timeZone ?? null;
  zoneAtStart ??= zone;
  if (zone && zone !== zoneAtStart) await restartInTurn(() => reloadAppAsync('The time zone has changed'));
}
