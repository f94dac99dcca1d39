import { isValidIsoDate } from '@/core/dates';
import { readTypedNumber } from '@/core/numbers';
import { MEDICATION_FORMS, type MedicationForm } from '@/domain/records/enumerations';

/** The texts that the wizard's address can carry. */
export type WizardRouteParams = Partial<
  Record<
    | 'cabinetId'
    | 'draftId'
    | 'memberId'
    | 'visibility'
    | 'fromScan'
    | 'prefillName'
    | 'prefillDosage'
    | 'prefillComposition'
    | 'prefillInn'
    | 'prefillManufacturer'
    | 'prefillPhotoUrl'
    | 'prefillGtin'
    | 'prefillExpiry'
    | 'prefillBatch'
    | 'prefillForm'
    | 'prefillPackSize',
    string
  >
>;

/** What it was opened with: a medicine of the cabinet, a draft, or what the scanner read. */
export interface WizardStart {
  cabinetId: string;
  draftId: string;
  memberId: string;
  /** "Only me" was chosen in a wizard that is gone by now, as after a reload of the scanner's page. */
  isPrivate: boolean;
  fromScan: boolean;
  name: string;
  form: MedicationForm | undefined;
  packSize: number | undefined;
  expiryIso: string;
  strength: string;
  composition: string;
  inn: string;
  manufacturer: string;
  photoUrl: string;
  gtin: string;
  batch: string;
}

/** An empty text is none: the scanner sends one for whatever it did not find. */
export function readWizardParams(params: WizardRouteParams): WizardStart {
  const textOf = (name: keyof WizardRouteParams) => (params[name] ?? '').trim();
  const packSize = readTypedNumber(textOf('prefillPackSize'));
  const expiryIso = textOf('prefillExpiry');
  return {
    cabinetId: textOf('cabinetId'),
    draftId: textOf('draftId'),
    memberId: textOf('memberId'),
    isPrivate: textOf('visibility') === 'PRIVATE',
    fromScan: textOf('fromScan') === '1',
    name: textOf('prefillName'),
    form: MEDICATION_FORMS.find((form) => form === textOf('prefillForm')),
    packSize: Number.isFinite(packSize) && packSize > 0 ? packSize : undefined,
    expiryIso: isValidIsoDate(expiryIso) ? expiryIso : '',
    strength: textOf('prefillDosage'),
    composition: textOf('prefillComposition') || textOf('prefillInn'),
    inn: textOf('prefillInn'),
    manufacturer: textOf('prefillManufacturer'),
    photoUrl: textOf('prefillPhotoUrl'),
    gtin: textOf('prefillGtin'),
    batch: textOf('prefillBatch'),
  };
}
