import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { type TextOptions, tCore } from '@/core/texts';
import { type CountedMedicine, stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { getUnitLabel } from '@/domain/records/labels';

/** Gives a text of the cabinet in one language, for rules outside components. */
export function cabinetText(
  key: TextKey<'cabinet'>,
  locale: LocaleCode,
  values?: TextOptions<'cabinet'>,
): string {
  return tCore(key, { ...values, ns: 'cabinet', lng: locale });
}

/** Writes an amount of stock, a pack size or a daily use. A monthly tablet is 0.03 a day, and not 0. */
export function formatAmount(units: number, locale: LocaleCode): string {
  const vanishes = units > 0 && units < 0.05;
  return formatNumberLocalized(units, vanishes ? Math.ceil(-Math.log10(units)) : 1, locale);
}

/** Names what the medicine's stock is counted in. */
export function stockUnitLabel(medicine: CountedMedicine, locale: LocaleCode): string {
  return getUnitLabel(stockUnitOfMedicine(medicine), locale);
}
