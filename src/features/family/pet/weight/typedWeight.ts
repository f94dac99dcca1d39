import type { LocaleCode } from '@/core/languages';
import { formatDecimalLocalized, readTypedNumber, roundToDecimals } from '@/core/numbers';

const USUAL_KG = 4.85;
const STEP_KG = 0.05;
const LEAST_STEPPED_KG = 0.1;
const MOST_KG = 100;

/** Writes a weight into the field: the pet's latest, or one to start from. */
export function weightText(weightKg: number | undefined, locale: LocaleCode): string {
  return formatDecimalLocalized(weightKg ?? USUAL_KG, 2, locale);
}

export function steppedWeight(text: string, direction: 1 | -1, locale: LocaleCode): string {
  const typed = readTypedNumber(text);
  const from = Number.isNaN(typed) ? USUAL_KG : typed;
  return weightText(Math.max(LEAST_STEPPED_KG, roundToDecimals(from + direction * STEP_KG, 2)), locale);
}

/** Reads a weight to the nearest ten grams, or null when it is none that a pet can have. */
export function readWeight(text: string): number | null {
  const typed = readTypedNumber(text);
  const weight = roundToDecimals(typed, 2);
  return typed <= MOST_KG && weight > 0 ? weight : null;
}
