import { mapFormToBackendCatalogForm } from '@/data/server/catalogForm';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { numberText } from '@/domain/intakes/typedFigures';
import { trimmed } from '@/domain/records/storedTexts';
import { toSafeMedicationForm } from './medicationForm';
import type { ScanPrefill } from './scanPrefill';

/**
 * Gives what the medicine editor and the course wizard are opened with. A code that was read goes along, whatever the
 * name was found by. A form that is filled in already keeps what the scanner did not find, so nothing is guessed there.
 */
export function handOverParams(
  prefill: ScanPrefill,
  code: ParsedMedicineBarcode | null,
  isFilledIn: boolean,
) {
  const packSize = prefill.packSize ?? (isFilledIn ? undefined : USUAL_PACK_SIZE);
  return {
    ...trimmedTexts(prefill),
    prefillGtin: prefill.gtin ?? code?.gtin ?? '',
    prefillExpiry: prefill.expiry ?? code?.expiryDateIso ?? '',
    prefillBatch: prefill.batch ?? code?.batchNumber ?? '',
    prefillForm: prefill.form ?? (isFilledIn ? '' : 'TABLET'),
    prefillPackSize: packSize === undefined ? '' : numberText(packSize),
  };
}

/** Gives what the server's catalogue is told of a code that it lacks; null without a name. */
export function contributionOf(prefill: ScanPrefill, gtin: string): Record<string, unknown> | null {
  const texts = trimmedTexts(prefill);
  if (!texts.prefillName) return null;
  return {
    gtin,
    name: texts.prefillName,
    ...mapFormToBackendCatalogForm(toSafeMedicationForm(prefill.form)),
    ...(texts.prefillDosage && { dosageText: texts.prefillDosage }),
    ...(texts.prefillInn && { inn: texts.prefillInn }),
    ...(texts.prefillComposition && { composition: texts.prefillComposition }),
    ...(texts.prefillManufacturer && { manufacturer: texts.prefillManufacturer }),
    ...(prefill.packSize !== undefined && { packSize: prefill.packSize }),
  };
}

function trimmedTexts({ name, dosage, composition, inn, manufacturer, photoUrl }: ScanPrefill) {
  return {
    prefillName: trimmed(name),
    prefillDosage: trimmed(dosage),
    prefillComposition: trimmed(composition ?? inn),
    prefillInn: trimmed(inn),
    prefillManufacturer: trimmed(manufacturer),
    prefillPhotoUrl: trimmed(photoUrl),
  };
}
