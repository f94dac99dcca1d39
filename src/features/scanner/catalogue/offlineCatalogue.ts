import type { OfflineCatalogRow } from './catalogueRow';
import { FURTHER_MEDICINES } from './furtherMedicines';
import { HOUSEHOLD_MEDICINES } from './householdMedicines';

/** Medicines that are found without a network and without an account. */
export const OFFLINE_MEDICINE_CATALOG: readonly OfflineCatalogRow[] = [
  ...HOUSEHOLD_MEDICINES,
  ...FURTHER_MEDICINES,
];

export const OFFLINE_MEDICINE_CATALOG_COUNT = OFFLINE_MEDICINE_CATALOG.length;
