import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized, readTypedNumber, roundToDecimals } from '@/core/numbers';
import type { DosageUnit } from '@/domain/records/enumerations';

/** Doses that differ by no more are the same. */
const SAME_DOSE = 0.0005;
/** An eighth is the smallest piece that anyone can split off. */
const SMALLEST_PIECE = 0.125;
/** What is measured instead of split can be less: a tenth of a millilitre, or of a milligram, is a usual dose. */
const MEASURED_UNITS: ReadonlySet<DosageUnit> = new Set(['ML', 'MG', 'MCG', 'G']);
const SMALLEST_MEASURE = 0.001;

/** Writes a figure into a field as people there would type it. */
export function numberText(value: number, locale: LocaleCode): string {
  return formatNumberLocalized(value, 3, locale);
}

export function isSameDose(a: number, b: number): boolean {
  return Math.abs(a - b) <= SAME_DOSE;
}

/** Reads a typed dose; what is none, or the same as the present one, leaves that. */
export function readDose(text: string, unit: DosageUnit, present: number): number {
  const typed = readTypedNumber(text);
  if (!(typed > 0) || isSameDose(typed, present)) return present;
  return Math.max(MEASURED_UNITS.has(unit) ? SMALLEST_MEASURE : SMALLEST_PIECE, roundToDecimals(typed, 3));
}
