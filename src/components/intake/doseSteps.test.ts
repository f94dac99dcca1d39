import { expect, it } from 'vitest';
import { lowerDose, raiseDose } from './doseSteps';

const range = { step: 0.5, min: 0.25, max: 10000 };

it('steps within the range, and only towards its own end of it', () => {
  expect([lowerDose(1, range), raiseDose(1, range)]).toEqual([0.5, 1.5]);
  expect([lowerDose(0.5, range), raiseDose(9999.8, range)]).toEqual([0.25, 10000]);
  expect([lowerDose(20000, range), raiseDose(-5, range)]).toEqual([19999.5, -4.5]);
  expect(raiseDose(0.1, { ...range, step: 0.2 })).toBe(0.3);
});
