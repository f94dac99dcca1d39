import { useAppTranslation } from '@/core/useAppTranslation';
import { unmistakableName } from '@/domain/cabinet/courseNames';
import { isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import type { CabinetBatchPatch } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { useSaving } from '@/shell/saving/useSaving';
import { canStoreViewerEditCabinet } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useLeaveForCabinet } from '../useLeaveForCabinet';

/** What the page does with its medicine. The store says what it refuses; here is said what could not be saved. */
export function useMedicineActions(medicine: CabinetMedicine, onDelete: () => Promise<void>) {
  const { t } = useAppTranslation('cabinet');
  const { save } = useSaving(t('errorState.defaultTitle', { ns: 'ui' }));
  const leave = useLeaveForCabinet();
  const { id } = medicine;
  const store = useKalvioStore.getState;

  /** Answers whether the change applied: the store only shows that it refuses. */
  const asAllowed = async (change: () => Promise<void>) => {
    const isAllowed = canStoreViewerEditCabinet(store(), medicine);
    await change();
    return isAllowed;
  };

  return {
    addToShopping: () =>
      save('shopping', async () => {
        const { snapshot, addShoppingItem, showToast } = store();
        const { medications, familySettings, members } = snapshot;
        const { isLow } = isCabinetMedicineLowStock(medicine, medications, familySettings, members);
        await addShoppingItem({
          cabinetMedicineId: id,
          name: unmistakableName(medicine, snapshot.cabinetMedicines),
          form: medicine.form,
          packSize: medicine.packSize,
          packCount: 1,
          memberIds: medicine.ownerMemberIds ?? [],
          reason: isLow ? 'RUNNING_LOW' : 'MANUAL',
          isPurchased: false,
          isTransferred: false,
        });
        showToast(t('detail.toasts.addedToShopping'));
      }),

    handleArchive: () =>
      save('archive', async () => {
        const { isArchived } = medicine;
        const savedId = await store().upsertCabinetMedicine({ ...medicine, isArchived: !isArchived });
        if (savedId === '') return;
        store().showToast(t(isArchived ? 'detail.toasts.restored' : 'detail.toasts.archived'));
        leave();
      }),

    remove: () => save('delete', onDelete),
    markOpened: () => save('opened', () => store().markCabinetMedicineOpened(id)),
    addPack: () => save('pack', () => store().replenishWholePacks(id, 1)),
    startNextPack: () =>
      save('next-pack', async () => {
        await store().startNextPack(id, { discardActiveRemainder: true });
      }),

    adjustStock: (units: number, options: { batchId?: string; packSize?: number }) =>
      asAllowed(() => store().adjustCabinetStock(id, units, options)),
    updateBatch: (batchId: string, patch: CabinetBatchPatch) =>
      asAllowed(() => store().updateCabinetBatch(id, batchId, patch)),
    removeBatch: (batchId: string) => asAllowed(() => store().removeCabinetBatch(id, batchId)),
  };
}
