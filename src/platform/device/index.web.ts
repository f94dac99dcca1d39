import type { DeviceNames } from './types';

/** Telling marks of user agents. Most browsers also name those they descend from, so the order matters. */
const BROWSERS = [
  ['YaBrowser', 'Yandex Browser'],
  ['Edg', 'Edge'],
  ['OPR', 'Opera'],
  ['Firefox', 'Firefox'],
  ['Chrome', 'Chrome'],
  ['Safari', 'Safari'],
] as const;
const SYSTEMS = [
  ['Android', 'Android'],
  ['iPhone', 'iPhone'],
  ['iPad', 'iPad'],
  ['Windows', 'Windows'],
  ['Mac OS', 'Mac'],
  ['Linux', 'Linux'],
] as const;

/** The browser and its system: the page learns neither maker nor model. */
export function getDeviceNames(): DeviceNames {
  const agent = typeof navigator === 'undefined' ? '' : navigator.userAgent;
  const find = (marks: typeof BROWSERS | typeof SYSTEMS) =>
    marks.find(([mark]) => agent.includes(mark))?.[1] ?? null;
  return { brand: find(BROWSERS), model: find(SYSTEMS) };
}
