import type { CatalogMedicine, OcrLookupResult } from '@/data/server/types';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';

/** What was found out about a package, for the form in which it is entered. What is absent was not found. */
export interface ScanPrefill {
  name?: string;
  dosage?: string;
  composition?: string;
  inn?: string;
  manufacturer?: string;
  photoUrl?: string;
  gtin?: string;
  expiry?: string;
  batch?: string;
  form?: string;
  packSize?: number;
}

/** Catalogues count these by the bottle or tube, the cabinet by what is in it. */
const POURED_OR_SPREAD: ReadonlySet<string | undefined> = new Set([
  'SYRUP',
  'SOLUTION',
  'DROPS',
  'SPRAY',
  'INHALER',
  'OINTMENT',
  'CREAM',
  'GEL',
]);

export function nameOf({ tradeName, displayName }: CatalogMedicine): string {
  return tradeName || displayName || '';
}

export function prefillFromMedicine(medicine: CatalogMedicine): ScanPrefill {
  return {
    name: nameOf(medicine),
    dosage: medicine.dosageText || '',
    composition: medicine.composition || medicine.inn || '',
    inn: medicine.inn || '',
    manufacturer: medicine.manufacturer || '',
    photoUrl: medicine.photoUrl || '',
    ...formAndPack(medicine),
  };
}

export function prefillFromPhoto(read: NonNullable<OcrLookupResult['parsed']>): ScanPrefill {
  return {
    name: read.name || '',
    dosage: read.dosageText || '',
    composition: read.composition || read.inn || '',
    inn: read.inn || '',
    manufacturer: read.manufacturer || '',
    ...formAndPack(read),
  };
}

export function prefillFromCode(code: ParsedMedicineBarcode): ScanPrefill {
  return {
    ...(code.gtin && { gtin: code.gtin }),
    ...(code.expiryDateIso && { expiry: code.expiryDateIso }),
    ...(code.batchNumber && { batch: code.batchNumber }),
  };
}

/**
 * Both are left out when their source has none: a guess would replace what is stored of a medicine that was only
 * scanned anew. A single bottle or tube says nothing either, and would be used up after one dose.
 */
function formAndPack({ formType, packSize }: Pick<CatalogMedicine, 'formType' | 'packSize'>): ScanPrefill {
  const isCounted = packSize && !(packSize === 1 && POURED_OR_SPREAD.has(formType));
  return { ...(formType && { form: formType }), ...(isCounted && { packSize }) };
}
