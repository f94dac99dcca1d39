import type { EffectiveMedicineExpiry } from '@/domain/cabinet/expiry';
import { getUsableBatches, markCabinetMedicineOpenedOnDate } from '@/domain/cabinet/stock';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import { changeEach, changeRecord } from '@/domain/records/change';
import type { EditorForm } from './editorForm';

/* What is printed on a package and when it was opened: the medicine shows it, its batches have it. */

export function enteredLabels(form: EditorForm): EffectiveMedicineExpiry {
  return {
    expiryDateIso: form.expiryDateIso.trim() || null,
    batchNumber: form.batchNumber.trim() || null,
    openedDateIso: form.openedDateIso.trim() || null,
  };
}

/**
 * Gives the batches what was edited in the form. The medicine takes these three back from its batches, so that an edit
 * of the medicine alone would be gone with the next intake.
 *
 * 1. Every usable batch that had the old value gets the new one; stock that was not there before gets it anyway.
 * 2. A scanned package is the one that has its date, else the one without a date, as it comes from the shopping list.
 *    What expires earlier must not take over its date.
 * 3. Somebody who enters the first opening has opened one pack, not all of them.
 */
export function editLabels(
  medicine: CabinetMedicine,
  form: EditorForm,
  isNewStock: boolean,
): CabinetMedicine {
  const former = form.formerLabels;
  const entered = enteredLabels(form);
  const usable = new Set(getUsableBatches(medicine));
  // Packages print the month, and its first day may have been typed.
  const dates = [entered.expiryDateIso, `${entered.expiryDateIso?.slice(0, 7)}-01`, null];
  const storedDates = [...usable].map(({ expiryDateIso }) => expiryDateIso || null);
  const scannedDate = dates.find((date) => storedDates.includes(date));
  const isKnownPackage = form.isDateScanned && !isNewStock && scannedDate !== undefined;
  const edit = <Label extends keyof EffectiveMedicineExpiry>(batch: CabinetBatch, label: Label) => {
    const isEdited = entered[label] !== former[label];
    const isMeant =
      isKnownPackage && label !== 'openedDateIso'
        ? (batch.expiryDateIso || null) === scannedDate
        : isNewStock || (batch[label] ?? null) === former[label];
    return isEdited && isMeant ? entered[label] : batch[label];
  };
  const isFirstOpening = former.openedDateIso === null && entered.openedDateIso !== null;

  const batches = changeEach(medicine.batches ?? [], (batch) => {
    if (!usable.has(batch)) return batch;
    return changeRecord(batch, {
      expiryDateIso: edit(batch, 'expiryDateIso'),
      batchNumber: edit(batch, 'batchNumber'),
      ...(!isFirstOpening && { openedDateIso: edit(batch, 'openedDateIso') }),
    });
  });
  const edited = changeRecord(medicine, { ...entered, ...(batches.length > 0 && { batches }) });
  return isFirstOpening
    ? markCabinetMedicineOpenedOnDate(edited, { openedDateIso: entered.openedDateIso })
    : edited;
}
