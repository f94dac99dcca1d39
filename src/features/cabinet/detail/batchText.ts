import { daysBetween, formatFullDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import type { CabinetBatch } from '@/domain/records/cabinet';
import { cabinetText, formatAmount } from '../cabinetText';

const SOON_DAYS = 30;

/** " · exp. Mar 5, 2027", behind whatever names the batch; nothing for one without a date. */
export function expirySuffix({ expiryDateIso }: CabinetBatch, locale: LocaleCode): string {
  if (!expiryDateIso) return '';
  return cabinetText('detail.packs.untilSuffix', locale, {
    date: formatFullDateLocalized(expiryDateIso, locale),
  });
}

/** "12/30" */
export function contentText({ remainingUnits, packSize }: CabinetBatch, locale: LocaleCode): string {
  return `${formatAmount(remainingUnits, locale)}/${formatAmount(packSize, locale)}`;
}

export function expiryTone(
  { expiryDateIso }: Pick<CabinetBatch, 'expiryDateIso'>,
  today: string,
): 'error' | 'warning' | 'normal' {
  if (!expiryDateIso) return 'normal';
  const days = daysBetween(today, expiryDateIso);
  if (days < 0) return 'error';
  return days <= SOON_DAYS ? 'warning' : 'normal';
}
