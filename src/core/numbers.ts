import { appLanguageToLocale, LOCALE_META_BY_CODE } from './languages';
import { getActiveLocale } from './texts';

/**
 * Rounds the exact binary value, an exact half away from zero: 9.625 gives 9.63, but 1.005, which is
 * stored a little below the half, gives 1. Scaling by a power of ten first would round some of these
 * otherwise, and stock figures must come out the same on every device of a family.
 */
export function roundToDecimals(value: number, decimals: number): number {
  return Number(value.toFixed(decimals));
}

/** Stands for a number that a damaged record lacks: 0 would be a statement. */
const UNKNOWN = '—';

/** Writes the value with exactly `digits` decimals. */
export function formatDecimalLocalized(value: number, digits: number, language?: string | null): string {
  if (!Number.isFinite(value)) return UNKNOWN;
  return withLocalSeparator(roundToDecimals(value, digits).toFixed(digits), language);
}

/** Writes the value with at most `maxDigits` decimals, and none that say nothing. */
export function formatNumberLocalized(value: number, maxDigits = 3, language?: string | null): string {
  if (!Number.isFinite(value)) return UNKNOWN;
  return withLocalSeparator(String(roundToDecimals(value, maxDigits)), language);
}

const PLAIN_NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** Reads a number as people type it: "1,5" is one and a half. An empty text is 0, one that is no number NaN. */
export function readTypedNumber(text: string): number {
  const plain = text.replace(',', '.').trim();
  return plain === '' || PLAIN_NUMBER.test(plain) ? Number(plain) : Number.NaN;
}

function withLocalSeparator(text: string, language: string | null | undefined): string {
  const locale = appLanguageToLocale(language, getActiveLocale());
  return text.replace('.', LOCALE_META_BY_CODE[locale].decimalSeparator);
}
