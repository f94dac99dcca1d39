import type {
  DosageUnit,
  MedicationForm,
  PackAccountingMode,
  PackCyclePreset,
  PackStatus,
  RecordVisibility,
  ShoppingReason,
  StorageCondition,
} from './enumerations';

/** A batch of stock, or one pack when the medicine is counted in whole packs. */
export interface CabinetBatch {
  id: string;
  batchNumber: string | null;
  /** A missing expiry sorts after all dated ones. */
  expiryDateIso: string | null;
  openedDateIso: string | null;
  shelfLifeAfterOpeningDays: number | null;
  remainingUnits: number;
  packSize: number;
  packStatus?: PackStatus;
  /** 1-based order of the packs. */
  packIndex?: number;
}

/** A course that draws on a cabinet medicine, possibly one that only another device knows. */
export interface ActiveConsumer {
  courseId: string;
  memberId: string;
  dailyConsumption: number;
  isPrn: boolean;
  updatedAtEpochMs: number;
}

/**
 * A medicine in the home cabinet. Medicines that came from the shopping list or from an older app
 * lack the optional fields: they are shared, undated and without a photo.
 */
export interface CabinetMedicine {
  id: string;
  name: string;
  form: MedicationForm;
  defaultDoseAmount: number;
  defaultDoseUnit: DosageUnit;
  /** With batches their sum; for whole packs only ACTIVE and SEALED packs count. */
  remainingUnits: number;
  packSize: number;
  expiryDateIso?: string | null;
  openedDateIso?: string | null;
  shelfLifeAfterOpeningDays?: number | null;
  gtin?: string | null;
  batchNumber?: string | null;
  strengthText?: string;
  composition?: string;
  inn?: string;
  manufacturer?: string;
  note?: string | null;
  photoUrl?: string | null;
  photoBase64?: string | null;
  storageCondition?: StorageCondition;
  ownerMemberIds?: string[];
  visibility?: RecordVisibility;
  privateOwnerMemberId?: string | null;
  exclusiveToOwner?: boolean;
  inShoppingList: boolean;
  replenishedToday: boolean;
  isArchived: boolean;
  /** Absent reads as UNITS. */
  packAccountingMode?: PackAccountingMode;
  packCyclePreset?: PackCyclePreset;
  activeUnitsPerPack?: number | null;
  placeboUnitsPerPack?: number | null;
  pauseDaysAfterPack?: number | null;
  /** Absent or empty: the medicine's own stock fields act as its one batch. */
  batches?: CabinetBatch[];
  activeConsumers?: ActiveConsumer[];
  updatedAtEpochMs?: number;
}

export interface ShoppingItem {
  id: string;
  name: string;
  form: MedicationForm;
  packSize: number;
  packCount: number;
  memberIds: string[];
  reason: ShoppingReason;
  isPurchased: boolean;
  /** Its stock was moved into the cabinet; such entries stay in the list until deleted. */
  isTransferred: boolean;
  cabinetMedicineId?: string | null;
  medicationId?: string | null;
  note?: string | null;
  /** Only on the entries for something private, which are never sent. */
  visibility?: RecordVisibility;
}
