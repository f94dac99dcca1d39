import { asRestocked, isWholePackMedicine } from '@/domain/cabinet/packs';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { canStoreViewerEditCabinet } from '@/store/storeHelpers';
import type { StoreGet } from '@/store/storeState';
import type { EditorForm } from './editorForm';
import { findMedicine, type Saved } from './saveMedicine';
import { readActivePackRemaining, readPackSize } from './typedStock';

/**
 * Restocks a medicine. Packs that could not be written to the disk stand in the cabinet all the same, so the next try
 * first takes them out again: it adds nothing twice, whatever was entered meanwhile.
 *
 * Null when the store has refused or the medicine is gone. Rejects when it could not be saved.
 */
export function createRestocker(getState: StoreGet) {
  let unwritten: { before: CabinetMedicine; after: CabinetMedicine | undefined } | null = null;

  return async function restock(form: EditorForm, medicineId: string): Promise<Saved | null> {
    if (unwritten && unwritten.after === findMedicine(getState, medicineId)) {
      // Written together with what follows, whose failure is told.
      getState()
        .upsertCabinetMedicine(unwritten.before)
        .catch(() => {});
    }
    unwritten = null;
    const medicine = findMedicine(getState, medicineId);
    if (!medicine) return null;
    const mayRestock = canStoreViewerEditCabinet(getState(), medicine);
    try {
      const toast = await addStock(getState, form, medicine);
      return mayRestock ? toast : null;
    } catch (error) {
      unwritten = { before: medicine, after: findMedicine(getState, medicineId) };
      throw error;
    }
  };
}

async function addStock(getState: StoreGet, form: EditorForm, medicine: CabinetMedicine): Promise<Saved> {
  const { replenishWholePacks, adjustActivePackRemaining, replenishMedicine, upsertCabinetMedicine } =
    getState();
  const expiryDateIso = form.restockExpiryIso.trim() || null;
  const batchNumber = form.restockBatchNumber.trim() || null;
  const packSize = readPackSize(form.packSizeText);
  const toast = 'edit.toasts.replenished';

  if (isWholePackMedicine(medicine)) {
    if (form.wholePackRestockTab === 'adjust') {
      await adjustActivePackRemaining(
        medicine.id,
        readActivePackRemaining(form.activePackRemainingText) ?? 0,
      );
    } else {
      await replenishWholePacks(medicine.id, form.restockPackCount, { batchNumber, expiryDateIso, packSize });
    }
    return {};
  }
  const bought = {
    batchNumber,
    expiryDateIso,
    openedDateIso: null,
    packSize,
    remainingUnits: packSize,
  };
  if (form.unitsRestockMode === 'add') {
    await replenishMedicine(medicine.id, { ...bought, shelfLifeAfterOpeningDays: null });
    return { toast };
  }
  // It throws the old stock away: no further way of restocking may end here.
  form.unitsRestockMode satisfies 'replace';
  const shelfLifeAfterOpeningDays = medicine.shelfLifeAfterOpeningDays ?? null;
  const replacement = { ...bought, id: `batch_rep_${Date.now()}`, shelfLifeAfterOpeningDays };
  await upsertCabinetMedicine({
    ...medicine,
    ...asRestocked(medicine),
    ...bought,
    ...(medicine.batches?.length && { batches: [replacement] }),
  });
  return { toast };
}
