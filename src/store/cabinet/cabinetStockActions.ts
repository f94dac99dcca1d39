import { todayIso } from '@/core/dates';
import { formatNumberLocalized, roundToDecimals } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { SAME_STOCK } from '@/domain/cabinet/batches';
import {
  adjustActivePackUnits,
  appendWholePacksToMedicine,
  formatPacksCount,
  newPackCount,
  startNextSealedPack,
} from '@/domain/cabinet/packs';
import {
  adjustCabinetStockUnits,
  getEffectiveCabinetRemaining,
  markCabinetMedicineOpenedOnDate,
  removeCabinetBatchFromMedicine,
  updateCabinetBatchInMedicine,
} from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { newPackId } from '../recordIds';
import type { StoreContext } from '../storeContext';
import { canStoreViewerEditCabinet, mutationOf, storeText } from '../storeHelpers';
import type { CabinetActions } from '../storeState';
import { withMedicine, withNewBatch, withStockOf } from './cabinetChanges';

type StockActions = Omit<CabinetActions, 'upsertCabinetMedicine' | 'deleteCabinetMedicine'>;

/** Each applies one rule to one medicine's stock, and lets the courses that draw on it show the result. */
export function createCabinetStockActions({ get, persistAndQueue }: StoreContext): StockActions {
  /** Gives nothing when there is no such medicine. Who may not change it gets nothing but a toast. */
  function findEditable(medicineId: string, refusal: TextKey<'store'>): CabinetMedicine | undefined {
    const medicine = get().snapshot.cabinetMedicines.find(({ id }) => id === medicineId);
    if (!medicine || canStoreViewerEditCabinet(get(), medicine)) return medicine;
    get().showToast(storeText(refusal));
    return undefined;
  }

  return {
    async replenishMedicine(medicineId, batch) {
      const medicine = findEditable(medicineId, 'cabinet.noPermRestock');
      if (!medicine) return;

      const next = withStockOf(get().snapshot, withNewBatch(medicine, batch));

      const mutation = mutationOf('cabinet_medicine', medicineId, 'REPLENISH_BATCH');
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(storeText('cabinet.batchAdded'));
    },

    async replenishWholePacks(medicineId, packCount, { batchNumber, expiryDateIso, packSize } = {}) {
      const medicine = findEditable(medicineId, 'cabinet.noPermRestock');
      if (!medicine) return;

      const count = newPackCount(packCount);
      const restocked = appendWholePacksToMedicine(medicine, count, {
        batchNumber,
        expiryDateIso,
        packSize: packSize || medicine.packSize,
        idFactory: newPackId,
      });
      const next = withStockOf(get().snapshot, restocked);

      const mutation = mutationOf('cabinet_medicine', medicineId, 'REPLENISH_WHOLE_PACKS', {
        packCount: count,
      });
      const isCurrent = await persistAndQueue(next, mutation);
      if (!isCurrent) return;
      get().showToast(storeText('cabinet.packsAddedToReserve', { packs: formatPacksCount(count) }));
    },

    async adjustActivePackRemaining(medicineId, newRemainingUnits) {
      const medicine = findEditable(medicineId, 'cabinet.noPermAdjustStock');
      if (!medicine) return;

      const growing = { allowGrowPackSize: true };
      const adjusted = adjustActivePackUnits(medicine, newRemainingUnits, todayIso(), growing);
      const next = withStockOf(get().snapshot, adjusted);

      const mutation = mutationOf('cabinet_medicine', medicineId, 'ADJUST_ACTIVE_PACK', {
        newRemainingUnits,
      });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(storeText('cabinet.activePackAdjusted'));
    },

    async adjustCabinetStock(medicineId, newTotal, { batchId = null, packSize } = {}) {
      const medicine = findEditable(medicineId, 'cabinet.noPermAdjustStock');
      if (!medicine) return;

      const adjusted = adjustCabinetStockUnits(medicine, newTotal, { batchId, packSize });
      const next = withStockOf(get().snapshot, adjusted, { packSize: adjusted.packSize });
      const prevTotal = getEffectiveCabinetRemaining(medicine);
      const nextTotal = getEffectiveCabinetRemaining(adjusted);

      const mutation = mutationOf('cabinet_medicine', medicineId, 'ADJUST_STOCK', {
        prevTotal,
        nextTotal,
        batchId,
      });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(stockToast(prevTotal, nextTotal));
    },

    async updateCabinetBatch(medicineId, batchId, patch) {
      const medicine = findEditable(medicineId, 'cabinet.noPermEditBatch');
      if (!medicine) return;

      const next = withStockOf(get().snapshot, updateCabinetBatchInMedicine(medicine, batchId, patch));

      const mutation = mutationOf('cabinet_medicine', medicineId, 'UPDATE_BATCH', { batchId });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(storeText('cabinet.batchUpdated'));
    },

    async removeCabinetBatch(medicineId, batchId) {
      const medicine = findEditable(medicineId, 'cabinet.noPermDeleteBatch');
      if (!medicine) return;

      const next = withStockOf(get().snapshot, removeCabinetBatchFromMedicine(medicine, batchId));

      const mutation = mutationOf('cabinet_medicine', medicineId, 'REMOVE_BATCH', { batchId });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(storeText('cabinet.batchDeleted'));
    },

    async markCabinetMedicineOpened(medicineId, { openedDateIso = todayIso(), batchId } = {}) {
      const medicine = findEditable(medicineId, 'cabinet.noPermEditMedicine');
      if (!medicine) return;

      const { snapshot } = get();
      const opened = markCabinetMedicineOpenedOnDate(medicine, { openedDateIso, batchId });
      const next = { ...snapshot, cabinetMedicines: withMedicine(snapshot.cabinetMedicines, opened) };

      const mutation = mutationOf('cabinet_medicine', medicineId, 'MARK_OPENED', { openedDateIso });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) get().showToast(storeText('cabinet.openedDateMarked'));
    },

    async startNextPack(medicineId, { discardActiveRemainder = true } = {}) {
      const medicine = findEditable(medicineId, 'cabinet.noPermManagePacks');
      if (!medicine) return { openedPackId: null, discardedUnits: 0 };

      const { updated, ...result } = startNextSealedPack(medicine, { discardActiveRemainder });
      const next = withStockOf(get().snapshot, updated);

      const { openedPackId, discardedUnits } = result;
      const mutation = mutationOf('cabinet_medicine', medicineId, 'START_NEXT_PACK', {
        openedPackId,
        discardedUnits,
      });
      const isCurrent = await persistAndQueue(next, mutation);
      if (isCurrent) {
        get().showToast(
          storeText(openedPackId ? 'cabinet.nextPackStarted' : 'cabinet.activePackFinishedNoReserve'),
        );
      }
      return result;
    },
  };
}

/** "Stock updated: 10 → 7.5 (−2.5)". */
function stockToast(prevTotal: number, nextTotal: number): string {
  const change = roundToDecimals(nextTotal - prevTotal, 2);
  const sign = change > 0 ? '+' : '−';
  return storeText('cabinet.stockUpdated', {
    prev: formatNumberLocalized(prevTotal, 2),
    next: formatNumberLocalized(nextTotal, 2),
    delta: Math.abs(change) < SAME_STOCK ? '' : ` (${sign}${formatNumberLocalized(Math.abs(change), 2)})`,
  });
}
