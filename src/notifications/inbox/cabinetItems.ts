import { formatShortDateLocalized } from '@/core/dates';
import { tCore } from '@/core/texts';
import { isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { evaluateCabinetWarnings, getEffectiveMedicineExpiry } from '@/domain/cabinet/stock';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { canViewerSeeCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { type FeedContext, type FeedItem, itemsOf } from './feedContext';

const EXPIRED_AGE_MS = 3000;
const EXPIRING_AGE_MS = 4000;
const STOCK_AGE_MS = 5000;

type Fact = Pick<FeedItem, 'id' | 'severity' | 'title' | 'body' | 'createdAtMs'>;

/** What is wrong in the cabinet. The ids hold the state, so that a changed one is unread again. */
export function cabinetItems(context: FeedContext): FeedItem[] {
  const { snapshot, currentUser } = context;
  return itemsOf(snapshot.cabinetMedicines, (medicine) => {
    if (medicine.isArchived || !canViewerSeeCabinetMedicine(currentUser, medicine)) return [];
    const common = {
      category: 'CABINET',
      source: 'derived_cabinet',
      actionRoute: { pathname: '/cabinet/[id]', params: { id: medicine.id } },
      medicineId: medicine.id,
    } as const;
    const facts = [expiryFact(medicine, context), stockFact(medicine, context)];
    return facts.flatMap((fact) => (fact ? { ...common, ...fact } : []));
  });
}

function expiryFact(
  medicine: CabinetMedicine,
  { todayIsoStr, nowMs, locale, say }: FeedContext,
): Fact | null {
  const { id, name } = medicine;
  const warnings = evaluateCabinetWarnings(medicine, todayIsoStr);
  const { expiryDateIso, openedDateIso } = getEffectiveMedicineExpiry(medicine);
  const date = expiryDateIso && formatShortDateLocalized(expiryDateIso, locale);

  const isOpenedTooLong = warnings.includes('OPENED_EXPIRED');
  if (isOpenedTooLong || warnings.includes('EXPIRED')) {
    const expired = date
      ? say('inbox.cabinet.expiredWithDateBody', { date })
      : say('inbox.cabinet.expiredDefaultBody');
    return {
      id: `cab:exp:${id}:${expiryDateIso || openedDateIso || 'now'}`,
      severity: 'error',
      title: say('inbox.cabinet.expiredTitle', { name }),
      body: isOpenedTooLong ? say('inbox.cabinet.openedExpiredBody') : expired,
      createdAtMs: nowMs - EXPIRED_AGE_MS,
    };
  }
  if (!warnings.includes('EXPIRING_SOON')) return null;
  return {
    id: `cab:soon:${id}:${expiryDateIso || 'soon'}`,
    severity: 'warning',
    title: say('inbox.cabinet.expiringSoonTitle', { name }),
    body: date
      ? say('inbox.cabinet.expiringSoonWithDateBody', { date })
      : say('inbox.cabinet.expiringSoonDefaultBody'),
    createdAtMs: nowMs - EXPIRING_AGE_MS,
  };
}

function stockFact(
  medicine: CabinetMedicine,
  { snapshot, todayIsoStr, nowMs, locale, say }: FeedContext,
): Fact | null {
  const { medications, familySettings, members } = snapshot;
  const stock = isCabinetMedicineLowStock(medicine, medications, familySettings, members, todayIsoStr);
  const { remainingUnits: remaining, daysLeft: days, thresholdUnits: threshold } = stock;
  if (!stock.isLow && remaining > 0) return null;

  const { id, name } = medicine;
  const common = {
    id: `cab:low:${id}:${Math.max(0, Math.floor(remaining))}`,
    createdAtMs: nowMs - STOCK_AGE_MS,
  };
  if (remaining <= 0) {
    return {
      ...common,
      severity: 'error',
      title: say('inbox.cabinet.outOfStockTitle', { name }),
      body: say('inbox.cabinet.outOfStockBody'),
    };
  }
  const unit = tCore(`labels.units.${stockUnitOfMedicine(medicine)}`, {
    lng: locale,
    defaultValue: tCore('labels.units.UNIT', { lng: locale }),
  });
  return {
    ...common,
    severity: 'warning',
    title: say('inbox.cabinet.lowStockTitle', { name }),
    body:
      days === null
        ? say('inbox.cabinet.lowStockThresholdBody', { remaining, unit, threshold })
        : say('inbox.cabinet.lowStockDaysBody', { remaining, unit, days }),
  };
}
