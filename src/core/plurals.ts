import type { LocaleCode } from './languages';

export type PluralForm = 'one' | 'few' | 'many' | 'other';

const PLURAL_RULES: Readonly<Record<LocaleCode, (quantity: number) => PluralForm>> = {
  ru: eastSlavic,
  en: oneOrOther,
  be: eastSlavic,
  kk: oneOrOther,
};

/**
 * Chooses the plural form of a counted text by the Unicode rules of our languages. `Intl.PluralRules` would
 * know them, but the phone's JavaScript engine lacks it.
 */
export function pluralForm(locale: LocaleCode, count: number): PluralForm {
  return PLURAL_RULES[locale](Math.abs(count));
}

function oneOrOther(quantity: number): PluralForm {
  return quantity === 1 ? 'one' : 'other';
}

function eastSlavic(quantity: number): PluralForm {
  if (!Number.isInteger(quantity)) return 'other';
  const lastDigit = quantity % 10;
  const isTeen = Math.floor(quantity / 10) % 10 === 1;
  if (lastDigit === 1 && !isTeen) return 'one';
  if (lastDigit >= 2 && lastDigit <= 4 && !isTeen) return 'few';
  return 'many';
}
