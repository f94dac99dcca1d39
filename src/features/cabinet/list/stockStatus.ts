import type { BadgeProps } from '@/components/controls/Badge';
import type { LocaleCode } from '@/core/languages';
import type { PackSummary } from '@/domain/cabinet/packSummary';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import type { MedicineFacts } from '../medicineFacts';

/**
 * Gives a medicine's badge in the list. What comes first here matters more:
 *
 * 1. its expiry;
 * 2. in a medicine counted in whole packs, the open pack and those in reserve;
 * 3. in any other, what is left.
 */
export function stockStatus(
  { medicine, stock, isExpired, isExpiring }: MedicineFacts,
  packs: PackSummary,
  isOfPet: boolean,
  locale: LocaleCode,
): BadgeProps {
  const text = (key: StatusKey, values?: Record<string, string | number>) =>
    cabinetText(`list.status.${key}`, locale, values);
  if (isExpired) return { label: text('expired'), tone: 'error', icon: 'status-overdue' };
  if (isExpiring) return { label: text('expiring'), tone: 'error', icon: 'status-overdue' };

  const inOrder = { tone: 'success', icon: 'status-taken' } as const;
  const runsLow = { tone: 'warning', icon: 'nav-medications' } as const;
  if (packs.isWholePacks) {
    if (packs.totalUsablePacks === 0) {
      return { label: text('noPacks'), tone: 'error', icon: 'nav-medications' };
    }
    if (!packs.activePack) return { label: text('reservePacks', { count: packs.sealedCount }), ...inOrder };
    const pack = {
      remaining: formatAmount(packs.activeRemaining, locale),
      packSize: formatAmount(packs.packSize, locale),
    };
    return packs.sealedCount > 0
      ? { label: text('packWithReserve', { ...pack, count: packs.sealedCount }), ...inOrder }
      : { label: text('lastPack', pack), ...(stock.isLow ? runsLow : inOrder) };
  }

  if (stock.remainingUnits <= 0) {
    return { label: text('outOfStock'), tone: 'error', icon: 'nav-medications' };
  }
  const left = {
    amount: formatAmount(stock.remainingUnits, locale),
    unit: stockUnitLabel(medicine, locale),
  };
  if (stock.isLow) return { label: text('low', left), ...runsLow };
  if (isOfPet) return { label: `${left.amount} ${left.unit}`, tone: 'neutral', icon: 'fam-pet' };
  return { label: text('ok', left), ...inOrder };
}

type StatusKey =
  | 'expired'
  | 'expiring'
  | 'noPacks'
  | 'packWithReserve'
  | 'lastPack'
  | 'reservePacks'
  | 'outOfStock'
  | 'low'
  | 'ok';
