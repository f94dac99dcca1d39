// How a dose changes by steps.
import { roundToDecimals } from '@/core/numbers';
import { DOSE_DECIMALS } from '@/domain/intakes/typedFigures';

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
