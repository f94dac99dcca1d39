import { expect, it } from 'vitest';
import { computeRemainingSeconds, extractOtpDigits, formatOtpRemainingMinutes } from './otpCode';

it.each([
  [null, ''],
  [' 123 456 ', '123456'],
  ['12-34-56', '123456'],
  ['12', '12'],
  ['1234567', '123456'],
  ['On 5 May your code is 123456.', '123456'],
  ['Order 1234567: enter 123-456 now', '123456'],
  ['Code: 12a34', '1234'],
  ['no code', ''],
])('finds the code in %j', (text, code) => {
  expect(extractOtpDigits(text)).toBe(code);
});

it('counts the time that is left', () => {
  expect(computeRemainingSeconds(61_001, 1000)).toBe(61);
  expect(computeRemainingSeconds(500, 1000)).toBe(0);
  expect(computeRemainingSeconds(Number.NaN, 1000)).toBe(0);
  expect(formatOtpRemainingMinutes(62_000, 1000)).toBe(2);
  expect(formatOtpRemainingMinutes(0, 1000)).toBe(1);
});
