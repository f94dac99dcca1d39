import type { EffectiveMedicineExpiry } from '@/domain/cabinet/expiry';
import type {
  DosageUnit,
  MedicationForm,
  PackAccountingMode,
  PackCyclePreset,
  StorageCondition,
} from '@/domain/records/enumerations';

/** The forms that are offered before the user asks for all. */
export const CABINET_PRIMARY_FORMS: readonly MedicationForm[] = [
  'TABLET',
  'CAPSULE',
  'DROPS',
  'SYRUP',
  'SPRAY',
  'OINTMENT',
  'INJECTION',
  'CONSUMABLE',
];

/** The greatest number of packs that is restocked at once. */
export const MOST_RESTOCKED_PACKS = 12;

/** Everything that the editor asks for, as entered: numbers that are typed stay texts, an empty text is none. */
export interface EditorForm {
  name: string;
  strengthText: string;
  composition: string;
  manufacturer: string;
  note: string;
  photoUrl: string;
  /** A data address, a file address or bare base64. */
  photoBase64: string;
  /** The photo was picked during this visit. */
  photoChanged: boolean;

  form: MedicationForm;
  /** In which the stock is tracked. */
  defaultDoseUnit: DosageUnit;
  packSizeText: string;
  remainingText: string;
  /** Until somebody types an amount, the field shows what is in stock at the moment. */
  remainingTyped: boolean;

  expiryDateIso: string;
  openedDateIso: string;
  batchNumber: string;
  /** What the medicine said of these three when the form was filled. What still reads the same was not edited. */
  formerLabels: EffectiveMedicineExpiry;
  /** The date was read from a package. */
  isDateScanned: boolean;
  gtin: string;
  storageCondition: StorageCondition;

  /** Null: the whole family's. */
  chosenOwnerId: string | null;
  exclusiveToOwner: boolean;
  privateChosen: boolean;
  packAccountingMode: PackAccountingMode;
  packCyclePreset: PackCyclePreset;
  activeUnitsPerPack: number | null;
  placeboUnitsPerPack: number | null;
  pauseDaysAfterPack: number | null;
  /** The sealed packs with which a new medicine starts. */
  initialPackCount: number;

  editorMode: 'edit' | 'replenish';
  unitsRestockMode: 'add' | 'replace';
  wholePackRestockTab: 'packs' | 'adjust';
  restockPackCount: number;
  /** What is printed on the packs that were bought: the old tablets keep their own date. */
  restockExpiryIso: string;
  restockBatchNumber: string;
  activePackRemainingText: string;
  activePackRemainingTyped: boolean;

  presetSuggestionDismissed: boolean;
  showAllForms: boolean;
}
