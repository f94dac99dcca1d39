import { formatNumberLocalized, readTypedNumber, roundToDecimals } from '@/core/numbers';
import { tCore } from '@/core/texts';
import type { DosageUnit } from '../records/enumerations';
import { getUnitLabel } from '../records/labels';
import { getUnitDoseConfig } from './doseRules';

/** Which figures a field takes. */
export interface FigureRule {
  readonly min: number;
  /** Absent where any amount is possible. */
  readonly max?: number;
  /** 0 for whole numbers. */
  readonly decimals: number;
  /** A comma or point never parts thousands: scales show "4.850". */
  readonly neverGrouped?: boolean;
  /** Of a dose. */
  readonly unit?: DosageUnit;
  /** What the record holds already. It may stay, also where it could not be typed anew. */
  readonly stored?: readonly number[];
}

export type DoseRule = FigureRule & { readonly max: number };

/** An eighth of a tablet has three. */
export const DOSE_DECIMALS = 3;
const TEN_YEARS = 3650;

/** Days are whole, or an interval of 2.5 days would be due every fifth day only. */
export const FIGURE_RULES = {
  intervalDays: { min: 1, max: 365, decimals: 0 },
  /** At most a day: the planner puts an intake into every day of such a course. */
  intervalHours: { min: 1, max: 24, decimals: 2 },
  /** Of a course, of a cycle's taking days or pause, or between two care events. */
  days: { min: 1, max: TEN_YEARS, decimals: 0 },
  stageLength: { min: 1, max: 365, decimals: 0 },
  prnMinHours: { min: 0.5, max: 24, decimals: 2 },
  prnMaxPerDay: { min: 1, max: 24, decimals: 0 },
  stock: { min: 0, decimals: 3 },
  packSize: { min: 1, decimals: 3 },
  /** Of a pet, in kilograms. */
  weight: { min: 0.01, decimals: 3, neverGrouped: true },
} as const satisfies Record<string, FigureRule>;

export function doseRule(unit: DosageUnit, ...stored: number[]): DoseRule {
  const { min, max } = getUnitDoseConfig(unit);
  return { min, max, decimals: DOSE_DECIMALS, unit, stored };
}

export function keeping(rule: FigureRule, ...stored: number[]): FigureRule {
  return { ...rule, stored };
}

/** Writes a figure into a field as people there would type it. */
export function numberText(value: number, language?: string): string {
  return formatNumberLocalized(value, DOSE_DECIMALS, language);
}

/** A comma is a decimal point here, but whoever types "50,000" or "2.500" hardly means 50 or two and a half. */
export function hasGroupedThousands(text: string): boolean {
  return /^[1-9]\d{0,2}[.,]\d\d0$/.test(text.trim());
}

/** Of a dose, "03" is hardly 3, but "0,3" whose comma was missed: it would be given tenfold. */
export function readTypedFor({ unit }: FigureRule, text: string): number {
  return unit && /^0\d/.test(text.trim()) ? Number.NaN : readTypedNumber(text);
}

/**
 * Reads a typed figure; null when the rule does not take it. It is never rounded, moved into the range or replaced by a
 * usual value: whoever asks for it says what is wrong (`figureFault`) and does not go on.
 */
export function readFigure(text: string, rule: FigureRule): number | null {
  if (text.trim() === '' || isGrouped(text, rule)) return null;
  const typed = readTypedFor(rule, text);
  const stored = rule.stored?.find((figure) => numberText(figure) === numberText(typed));
  if (stored !== undefined && stored > 0) return stored;
  return isWithin(typed, rule) && roundToDecimals(typed, rule.decimals) === typed ? typed : null;
}

function isGrouped(text: string, { neverGrouped }: FigureRule): boolean {
  return !neverGrouped && hasGroupedThousands(text);
}

export function isWithin(value: number, { min, max = Number.MAX_SAFE_INTEGER }: FigureRule): boolean {
  return value >= min && value <= max;
}

/** Says what the field takes instead of this text; null when it takes the text. */
export function figureFault(text: string, rule: FigureRule, lng?: string): string | null {
  if (readFigure(text, rule) !== null) return null;
  if (isGrouped(text, rule)) return tCore('figures.grouped', { lng });
  const { min, max, decimals, unit } = rule;
  if (decimals > 0 && text.trim() !== '' && isWithin(readTypedFor(rule, text), rule)) {
    return tCore('figures.decimals', { lng, decimals });
  }
  if (max === undefined) return tCore('figures.atLeast', { lng, min: numberText(min, lng) });
  const range = { lng, min: numberText(min, lng), max: numberText(max, lng) };
  if (unit) return tCore('figures.dose', { ...range, unit: getUnitLabel(unit, lng) });
  return tCore(decimals > 0 ? 'figures.number' : 'figures.wholeNumber', range);
}

/** Lets what to do instead follow a fault, which may end with the point of a unit. */
export function withAdvice(fault: string | null, advice: string | null | undefined): string | null {
  return fault && advice ? `${fault.replace(/\.$/, '')}. ${advice}` : fault;
}

/** For a field that may be left empty. */
export function optionalFigureFault(text: string, rule: FigureRule, lng?: string): string | null {
  return text.trim() === '' ? null : figureFault(text, rule, lng);
}

/** Tells whether the text may be the beginning of a figure that is not too small: "0," on the way to "0,5". */
export function isUnfinishedFigure(text: string, { min }: FigureRule): boolean {
  const typed = text.trim();
  if (typed === '' || (min < 1 && /^0?[.,]0?$/.test(typed))) return true;
  return /^\d+$/.test(typed) && Number(typed) < min && (min < 1 || Number(typed) > 0);
}
