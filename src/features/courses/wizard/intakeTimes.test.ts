import { expect, it } from 'vitest';
import { firstOfEachTime, parseTimes } from './intakeTimes';

it.each([
  ['7:30 25:00', ['08:30']],
  ['', ['08:30']],
  ['08:30; 20:30,\n08:30', ['08:30', '20:30', '08:30']],
])('reads the times in "%s"', (text, times) => {
  expect(parseTimes(text)).toEqual(times);
});

it('keeps the first row of each time, with all that it says', () => {
  const rows = [
    { time: '08:30', dose: 1 },
    { time: '20:30', dose: 2 },
    { time: '08:30', dose: 3 },
  ];
  expect(firstOfEachTime(rows, ({ time }) => time)).toEqual([rows[0], rows[1]]);
});
