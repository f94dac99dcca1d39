import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { TestDevice } from '../testing/createTestDevices';
import {
  addStockedCourse,
  createTestFamily,
  dailyAt,
  editCourse,
  settle,
  slotsOn,
} from '../testing/createTestFamily';

/* Anna is in Moscow and Ben in Vladivostok, seven hours ahead. */

const BEN_S_MIDNIGHT = new Date('2025-03-03T14:00:00Z');

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-03T13:00:00Z'), toFake: ['Date'] }));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const inMoscow = () => void vi.stubEnv('TZ', 'Europe/Moscow');
const inVladivostok = () => void vi.stubEnv('TZ', 'Asia/Vladivostok');

type Change = (device: TestDevice, courseId: string) => Promise<unknown> | undefined;

const daysOn = (device: TestDevice, courseId: string) =>
  slotsOn(device, courseId)
    .map(({ dateIso, scheduledTimeIso }) => `${dateIso.slice(-2)} ${scheduledTimeIso}`)
    .sort();

it.each<[string, Change, string[]]>([
  [
    'the times change',
    (device, id) => editCourse(device, id, { schedule: dailyAt('21:30') }, '2025-03-04'),
    ['03 21:00', '04 21:30'],
  ],
  [
    'a pause ends',
    (device, id) => device.state().setCourseStatus(id, 'PAUSED', { autoResumeDateIso: '2025-03-04' }),
    ['04 21:00'],
  ],
])(
  'where tomorrow has begun already %s, and this evening stays as it is here',
  async (_case, change, days) => {
    inMoscow();
    const { anna, ben, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId, schedule: dailyAt('21:00') });
    await change(anna, courseId);
    await settle(anna);
    inVladivostok();
    await settle(ben);
    vi.setSystemTime(BEN_S_MIDNIGHT);
    await ben.state().ensureRollingSlotsAndAlarms();
    await settle(ben);
    inMoscow();
    await settle(anna);
    expect(daysOn(anna, courseId).slice(0, days.length)).toEqual(days);
  },
);

it.each([
  ['resumed', '21:00'],
  ['resumed, and given another time', '22:00'],
])(
  'a medicine that somebody further east has paused by mistake, and %s, is due once this evening',
  async (_case, time) => {
    inMoscow();
    const { anna, ben, childId } = await createTestFamily();
    const courseId = await addStockedCourse(anna, { memberId: childId, schedule: dailyAt('21:00') });
    await settle(anna);
    vi.setSystemTime(BEN_S_MIDNIGHT);
    const changes: Change[] = [
      (device, id) => device.state().setCourseStatus(id, 'PAUSED'),
      (device, id) => device.state().setCourseStatus(id, 'ACTIVE'),
      (device, id) => editCourse(device, id, { schedule: dailyAt(time) }),
    ];
    for (const change of changes) {
      inVladivostok();
      await settle(ben);
      await change(ben, courseId);
      await settle(ben);
      inMoscow();
      await settle(anna);
    }
    expect(daysOn(anna, courseId).slice(0, 2)).toEqual(['03 21:00', `04 ${time}`]);
  },
);
