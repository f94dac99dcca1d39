import { expect, it } from 'vitest';
import { aSlot } from '../../../tests/fixtures/smallFamily';
import type { IntakeSlot } from '../records/course';
import { computeSlotDelayMinutes } from './clockTimes';
import { takenAtOf, timeOfMark } from './takenTime';

const MONDAY = '2025-03-03';
const TUESDAY = '2025-03-04';
const WEDNESDAY = '2025-03-05';
const asNeeded: Partial<IntakeSlot> = { scheduledTimeIso: null };

it.each<[name: string, slot: Partial<IntakeSlot>, marked: string, time: string | null]>([
  ['after midnight', {}, `${TUESDAY}T00:10`, '00:10'],
  ['the next morning', {}, `${TUESDAY}T09:59`, '09:59'],
  ['half a day late', {}, `${TUESDAY}T10:00`, null],
  ['two days late', {}, `${WEDNESDAY}T19:30`, null],
  ['half a day ahead', {}, `${MONDAY}T10:00`, null],
  [
    'at the time to which it was moved',
    { oneTimeOverrideDateIso: WEDNESDAY, oneTimeOverrideTimeIso: '19:00' },
    `${WEDNESDAY}T19:30`,
    '19:30',
  ],
  ['as needed, late on its day', asNeeded, `${MONDAY}T23:59`, '23:59'],
  ['as needed, on another day', asNeeded, `${TUESDAY}T00:10`, null],
])("Monday's pill of 22:00, marked %s, was taken at %s", (_name, slot, marked, time) => {
  const pill = aSlot({ dateIso: MONDAY, scheduledTimeIso: '22:00', ...slot });
  expect(timeOfMark(pill, new Date(marked).getTime())).toBe(time);
});

it('a time that an older version took from a late mark is none, one that was typed then stays', () => {
  const marked = aSlot({
    dateIso: MONDAY,
    scheduledTimeIso: '22:00',
    status: 'TAKEN',
    takenAtIso: '19:30',
    updatedAtEpochMs: new Date(`${WEDNESDAY}T19:30:12`).getTime(),
  });
  expect([takenAtOf(marked), computeSlotDelayMinutes(marked)]).toEqual([null, null]);
  const typed = { ...marked, takenAtIso: '22:15' };
  expect([takenAtOf(typed), computeSlotDelayMinutes(typed)]).toEqual(['22:15', 15]);
});
