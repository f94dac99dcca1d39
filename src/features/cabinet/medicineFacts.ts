import { computeStockForecast, type StockForecast } from '@/domain/cabinet/consumption';
import {
  type CabinetConsumer,
  getCabinetActiveConsumers,
  isCabinetMedicineLowStock,
  type LowStockAssessment,
} from '@/domain/cabinet/links';
import { evaluateCabinetWarnings } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { AppSnapshot } from '@/domain/records/snapshot';

/** What a medicine is judged by besides itself. */
export type CabinetFamily = Pick<AppSnapshot, 'members' | 'medications' | 'familySettings'>;

/** How a medicine stands today. */
export interface MedicineFacts {
  medicine: CabinetMedicine;
  /** The courses that draw on it. */
  consumers: readonly CabinetConsumer[];
  stock: LowStockAssessment;
  /** Null while nobody uses it regularly. */
  forecast: StockForecast | null;
  /** By its date, or because it has been open for too long. */
  isExpired: boolean;
  /** Some of it expires soon, other packs may have expired. */
  isExpiring: boolean;
}

export function factsOf(
  medicine: CabinetMedicine,
  { members, medications, familySettings }: CabinetFamily,
  today: string,
): MedicineFacts {
  const stock = isCabinetMedicineLowStock(medicine, medications, familySettings, members, today);
  const warnings = evaluateCabinetWarnings(medicine, today);
  return {
    medicine,
    consumers: getCabinetActiveConsumers(medicine, medications, members, today),
    stock,
    forecast: computeStockForecast(stock.remainingUnits, stock.totalDaily),
    isExpired: warnings.includes('EXPIRED') || warnings.includes('OPENED_EXPIRED'),
    isExpiring: warnings.includes('EXPIRING_SOON'),
  };
}

/** Whether somebody should look after the medicine. */
export function needsAttention({ stock, isExpired, isExpiring }: MedicineFacts): boolean {
  return stock.isLow || isExpired || isExpiring;
}
