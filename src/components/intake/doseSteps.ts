// How a dose changes by steps and by typing.
import { readTypedNumber, roundToDecimals } from '@/core/numbers';

const DOSE_DECIMALS = 3;

export interface DoseRange {
  step: number;
  min: number;
  max: number;
}

export function lowerDose(value: number, { step, min }: DoseRange): number {
  return Math.max(min, roundToDecimals(value - step, DOSE_DECIMALS));
}

export function raiseDose(value: number, { step, max }: DoseRange): number {
  return Math.min(max, roundToDecimals(value + step, DOSE_DECIMALS));
}

/** Reads what was typed, with a comma or a point; null when it is no dose within the range. */
export function readTypedDose(text: string, { min, max }: DoseRange): number | null {
  const value = readTypedNumber(text);
  return value >= min && value <= max ? roundToDecimals(value, DOSE_DECIMALS) : null;
}

/** Tells whether no further digit can make a possible dose of the text: 0.25 where half is the least. */
export function isHopelessDose(text: string, { min, max }: DoseRange): boolean {
  const value = readTypedNumber(text);
  return value > max || (value > 0 && value < min && /[.,]/.test(text));
}
