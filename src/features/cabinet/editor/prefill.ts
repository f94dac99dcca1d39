import { MEDICATION_FORMS, type MedicationForm } from '@/domain/records/enumerations';

/** The texts that the editor's address can carry. */
export type EditorRouteParams = Partial<
  Record<
    | 'id'
    | 'mode'
    | 'fromScan'
    | 'prefillName'
    | 'prefillDosage'
    | 'prefillComposition'
    | 'prefillInn'
    | 'prefillManufacturer'
    | 'prefillPhotoUrl'
    | 'prefillForm'
    | 'prefillPackSize'
    | 'prefillExpiry'
    | 'prefillBatch'
    | 'prefillGtin',
    string
  >
>;

/** What the scanner found out about a package. An empty text is none. */
export interface Prefill {
  name: string;
  strengthText: string;
  composition: string;
  manufacturer: string;
  photoUrl: string;
  form: MedicationForm | null;
  packSizeText: string;
  expiryDateIso: string;
  batchNumber: string;
  gtin: string;
}

export function readPrefill(params: EditorRouteParams): Prefill {
  // A parameter that an address repeats arrives as a list.
  const textOf = (name: keyof EditorRouteParams) => String(params[name] ?? '');
  return {
    name: textOf('prefillName').trim(),
    strengthText: textOf('prefillDosage').trim(),
    composition: textOf('prefillComposition').trim() || textOf('prefillInn').trim(),
    manufacturer: textOf('prefillManufacturer').trim(),
    photoUrl: textOf('prefillPhotoUrl').trim(),
    // The server may name forms that the app does not have.
    form: MEDICATION_FORMS.find((form) => form === textOf('prefillForm')) ?? null,
    packSizeText: textOf('prefillPackSize'),
    expiryDateIso: textOf('prefillExpiry'),
    batchNumber: textOf('prefillBatch'),
    gtin: textOf('prefillGtin'),
  };
}
