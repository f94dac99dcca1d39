import { expect, it, test } from 'vitest';
import { aSlot } from '../../../tests/fixtures/smallFamily';
import {
  dateOfNewTime,
  pressedSnoozeTarget,
  type SnoozeMinutes,
  snoozeDay,
  snoozeTarget,
} from './snoozeOffer';

const YESTERDAY = '2026-12-30';
const TODAY = '2026-12-31';
const TOMORROW = '2027-01-01';
const AFTER_TOMORROW = '2027-01-02';

interface Case {
  intake: string;
  due: [date: string, time: string | null];
  now: string;
  minutes: SnoozeMinutes;
  target: string;
  said: string;
}

it.each<Case>([
  {
    intake: 'still to come, from its own time',
    due: [TODAY, '22:30'],
    now: '22:00',
    minutes: 120,
    target: `${TOMORROW} 00:30`,
    said: 'tomorrow',
  },
  {
    intake: 'overdue, from now',
    due: [TODAY, '08:00'],
    now: '10:20',
    minutes: 30,
    target: `${TODAY} 10:50`,
    said: 'sameDay',
  },
  {
    intake: 'overdue, into the new year',
    due: [TODAY, '23:50'],
    now: '23:55',
    minutes: 15,
    target: `${TOMORROW} 00:10`,
    said: 'tomorrow',
  },
  {
    intake: 'of last evening, from now',
    due: [YESTERDAY, '23:50'],
    now: '00:05',
    minutes: 15,
    target: `${TODAY} 00:20`,
    said: 'sameDay',
  },
  {
    intake: 'overdue by more than a day, from its own time',
    due: [YESTERDAY, '08:00'],
    now: '08:01',
    minutes: 60,
    target: `${YESTERDAY} 09:00`,
    said: 'sameDay',
  },
  {
    intake: 'of tomorrow, from its own time',
    due: [TOMORROW, '09:00'],
    now: '10:00',
    minutes: 60,
    target: `${TOMORROW} 10:00`,
    said: 'sameDay',
  },
  {
    intake: 'of tomorrow, past its midnight',
    due: [TOMORROW, '23:50'],
    now: '10:00',
    minutes: 15,
    target: `${AFTER_TOMORROW} 00:05`,
    said: 'otherDay',
  },
  {
    intake: 'without a time, from now',
    due: [TODAY, null],
    now: '10:00',
    minutes: 15,
    target: `${TODAY} 10:15`,
    said: 'sameDay',
  },
])('puts off an intake $intake', ({ due: [dateIso, scheduledTimeIso], now, minutes, target, said }) => {
  const slot = aSlot({ dateIso, scheduledTimeIso });
  const found = snoozeTarget(slot, minutes, { dateIso: TODAY, timeHHmm: now });
  expect(`${found.dateIso} ${found.timeHHmm}`).toBe(target);
  expect(snoozeDay(found, TODAY)).toBe(said);
});

test('goes by the time to which the intake was moved, and by now when it is gone', () => {
  const now = { dateIso: TODAY, timeHHmm: '10:00' };
  const moved = aSlot({
    dateIso: YESTERDAY,
    oneTimeOverrideDateIso: TODAY,
    oneTimeOverrideTimeIso: '12:00',
  });
  expect(snoozeTarget(moved, 15, now)).toMatchObject({ dateIso: TODAY, timeHHmm: '12:15' });
  expect(snoozeTarget(undefined, 15, now)).toMatchObject({ dateIso: TODAY, timeHHmm: '10:15' });
});

test('a sheet that was left open keeps what it says, unless that time has gone by', () => {
  const slot = aSlot({ dateIso: TODAY, scheduledTimeIso: '09:00' });
  const shown = snoozeTarget(slot, 15, { dateIso: TODAY, timeHHmm: '10:00' });
  const press = (timeHHmm: string) => pressedSnoozeTarget(slot, 15, shown, { dateIso: TODAY, timeHHmm });
  expect(press('10:05').timeHHmm).toBe('10:15');
  expect(press('10:40').timeHHmm).toBe('10:55');
});

test.each([
  ['23:00', '23:20', '00:30', TOMORROW],
  ['23:00', '11:00', '00:30', TOMORROW],
  ['23:00', '00:10', '00:30', TOMORROW],
  ['23:00', '07:00', '09:00', TODAY],
  ['08:00', '21:30', '08:15', TODAY],
  ['09:00', '23:50', '00:30', TODAY],
  ['20:00', '15:00', '10:00', TODAY],
])('the dose of %s, moved at %s to %s, rings on the date that is meant', (planned, now, time, date) => {
  const slot = aSlot({ dateIso: TODAY, scheduledTimeIso: planned });
  expect(dateOfNewTime(slot, time, { dateIso: TODAY, timeHHmm: now })).toBe(date);
});

test('a dose that was put off past midnight comes back to its evening', () => {
  const slot = aSlot({ dateIso: TODAY, oneTimeOverrideDateIso: TOMORROW, oneTimeOverrideTimeIso: '00:30' });
  expect(dateOfNewTime(slot, '23:30', { dateIso: TODAY, timeHHmm: '23:10' })).toBe(TODAY);
  expect(dateOfNewTime(slot, '01:30', { dateIso: TOMORROW, timeHHmm: '00:40' })).toBe(TOMORROW);
  const ofYesterday = aSlot({ dateIso: YESTERDAY, scheduledTimeIso: '23:00' });
  expect(dateOfNewTime(ofYesterday, '23:30', { dateIso: TODAY, timeHHmm: '10:00' })).toBe(YESTERDAY);
});
