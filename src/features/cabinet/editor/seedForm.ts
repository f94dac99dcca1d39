import { todayIso } from '@/core/dates';
import { getEffectiveMedicineExpiry, NO_LABELS } from '@/domain/cabinet/expiry';
import { summarizeMedicinePacks } from '@/domain/cabinet/packs';
import { isSpotOn, PIPETTE } from '@/domain/cabinet/spotOn';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { ensureCompatibleUnit, USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { numberText } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { changeRecord } from '@/domain/records/change';
import type { EditorForm } from './editorForm';
import type { Prefill } from './prefill';

const DEFAULT_PACK_IN_USE = '28';

/** Fills the form from the medicine. The prefill stands in for what the medicine lacks, and for a new one altogether. */
export function seedForm(medicine: CabinetMedicine | undefined, prefill: Prefill, mode?: string): EditorForm {
  const form = medicine?.form ?? prefill.form ?? 'TABLET';
  const labels = medicine ? getEffectiveMedicineExpiry(medicine) : NO_LABELS;
  const expiryDateIso = labels.expiryDateIso ?? prefill.expiryDateIso;
  const batchNumber = labels.batchNumber ?? prefill.batchNumber;
  // Nobody buys what is good until today.
  const isOld = expiryDateIso !== '' && expiryDateIso <= todayIso();
  const prefilledPackSize = prefill.packSizeText || String(USUAL_PACK_SIZE);
  const seeded: EditorForm = {
    name: medicine?.name ?? prefill.name,
    strengthText: medicine?.strengthText ?? prefill.strengthText,
    composition: medicine?.composition ?? medicine?.inn ?? prefill.composition,
    manufacturer: medicine?.manufacturer ?? prefill.manufacturer,
    note: medicine?.note ?? '',
    photoUrl: medicine?.photoUrl ?? prefill.photoUrl,
    photoBase64: medicine?.photoBase64 ?? '',
    photoChanged: false,

    form,
    defaultDoseUnit: ensureCompatibleUnit(form, medicine?.defaultDoseUnit ?? unitOf(prefill) ?? 'TABLET'),
    packSizeText: medicine?.packSize ? numberText(medicine.packSize) : prefilledPackSize,
    remainingText: prefilledPackSize,
    remainingTyped: false,

    expiryDateIso,
    openedDateIso: labels.openedDateIso ?? '',
    batchNumber,
    formerLabels: labels,
    isDateScanned: false,
    gtin: medicine?.gtin ?? prefill.gtin,
    storageCondition: medicine?.storageCondition ?? 'ROOM',

    chosenOwnerId: medicine?.ownerMemberIds?.[0] ?? null,
    exclusiveToOwner: medicine?.exclusiveToOwner ?? false,
    privateChosen: medicine?.visibility === 'PRIVATE',
    packAccountingMode: medicine?.packAccountingMode ?? 'UNITS',
    packCyclePreset: medicine?.packCyclePreset ?? 'NONE',
    activeUnitsPerPack: medicine?.activeUnitsPerPack ?? null,
    placeboUnitsPerPack: medicine?.placeboUnitsPerPack ?? null,
    pauseDaysAfterPack: medicine?.pauseDaysAfterPack ?? null,
    initialPackCount: 1,

    editorMode: medicine && mode === 'replenish' ? 'replenish' : 'edit',
    unitsRestockMode: 'add',
    wholePackRestockTab: 'packs',
    restockPackCount: 1,
    restockExpiryIso: isOld ? '' : expiryDateIso,
    restockBatchNumber: isOld ? '' : batchNumber,
    activePackRemainingText: DEFAULT_PACK_IN_USE,
    activePackRemainingTyped: false,

    presetSuggestionDismissed: false,
    showAllForms: false,
  };
  return medicine ? withCurrentStock(seeded, medicine) : seeded;
}

/** Writes what was just scanned over the form. Whatever the scanner did not find stays, and a new pack stays full. */
export function withScan(form: EditorForm, scan: Prefill, isNew: boolean): EditorForm {
  const medicationForm = scan.form ?? form.form;
  const packSizeText = scan.packSizeText || form.packSizeText;
  const isFull = isNew && form.remainingText === form.packSizeText;
  return {
    ...form,
    name: scan.name || form.name,
    strengthText: scan.strengthText || form.strengthText,
    composition: scan.composition || form.composition,
    manufacturer: scan.manufacturer || form.manufacturer,
    photoUrl: scan.photoUrl || form.photoUrl,
    form: medicationForm,
    defaultDoseUnit: ensureCompatibleUnit(medicationForm, unitOf(scan) ?? form.defaultDoseUnit),
    packSizeText,
    remainingText: isFull ? packSizeText : form.remainingText,
    expiryDateIso: scan.expiryDateIso || form.expiryDateIso,
    isDateScanned: form.isDateScanned || scan.expiryDateIso !== '',
    batchNumber: scan.batchNumber || form.batchNumber,
    restockExpiryIso: scan.expiryDateIso || form.restockExpiryIso,
    restockBatchNumber: scan.batchNumber || form.restockBatchNumber,
    gtin: scan.gtin || form.gtin,
  };
}

/**
 * Lets the amounts that nobody has typed follow the medicine. An intake taken while the editor is open would otherwise
 * be undone by saving.
 */
export function withCurrentStock(form: EditorForm, medicine: CabinetMedicine): EditorForm {
  return changeRecord(form, {
    ...(!form.remainingTyped && { remainingText: numberText(getEffectiveCabinetRemaining(medicine)) }),
    ...(!form.activePackRemainingTyped && { activePackRemainingText: numberText(unitsInUse(medicine)) }),
  });
}

function unitOf({ form, name, strengthText }: Prefill) {
  return isSpotOn(form, name, strengthText) ? PIPETTE.unit : undefined;
}

/** While every pack is sealed, the next one counts, and it is full: saved as 0 it would be used up. */
function unitsInUse(medicine: CabinetMedicine): number {
  const { activePack, sealedPacks, activeRemaining } = summarizeMedicinePacks(medicine);
  return activePack || sealedPacks.length === 0 ? activeRemaining : sealedPacks[0].remainingUnits;
}
