import type { LocaleCode } from './languages';

export type PluralForm = 'one' | 'few' | 'many' | 'other';

/**
 * Chooses the plural form of a counted text by the Unicode rules of our languages. `Intl.PluralRules` would
 * know them, but the phone's JavaScript engine lacks it.
 */
export function pluralForm(locale: LocaleCode, count: number): PluralForm {
  const quantity = Math.abs(count);
  if (locale === 'en' || locale === 'kk') return quantity === 1 ? 'one' : 'other';
  if (!Number.isInteger(quantity)) return 'other';
  const lastDigit = quantity % 10;
  const isTeen = Math.floor(quantity / 10) % 10 === 1;
  if (lastDigit === 1 && !isTeen) return 'one';
  if (lastDigit >= 2 && lastDigit <= 4 && !isTeen) return 'few';
  return 'many';
}
