import { formatExpiryMonthYear } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import type { PackSummary } from '@/domain/cabinet/packSummary';
import { getEffectiveMedicineExpiry } from '@/domain/cabinet/stock';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import type { MedicineFacts } from '../medicineFacts';

/** Sums a medicine up in one line: its packs, its expiry date and how long it lasts; else what is left of its pack. */
export function metaLine(facts: MedicineFacts, packs: PackSummary, locale: LocaleCode): string {
  const { medicine, stock } = facts;
  const date = formatExpiryMonthYear(getEffectiveMedicineExpiry(medicine).expiryDateIso);
  const parts = [
    packs.isWholePacks && packs.compactSummaryRu,
    date && cabinetText('list.meta.exp', locale, { date }),
    lastsText(facts, locale),
  ].filter(Boolean);
  if (parts.length > 0) return parts.join(' · ');
  return cabinetText('list.meta.remainingOfPack', locale, {
    remaining: formatAmount(stock.remainingUnits, locale),
    packSize: formatAmount(medicine.packSize, locale),
    unit: stockUnitLabel(medicine, locale),
  });
}

function lastsText({ forecast, consumers, stock }: MedicineFacts, locale: LocaleCode): string | null {
  if (!forecast) return consumers.length > 0 ? cabinetText('list.meta.prn', locale) : null;
  const { exactDays } = forecast;
  if (stock.remainingUnits <= 0) return cabinetText('list.meta.empty', locale);
  if (exactDays < 1) return cabinetText('list.meta.leftLessThanOneDay', locale);
  return cabinetText('list.meta.leftDays', locale, { days: formatAmount(exactDays, locale) });
}
