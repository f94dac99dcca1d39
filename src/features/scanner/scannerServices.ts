import type { pickMedicinePhotoFromGallery } from '@/components/photos/pickPhoto';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { Permissions } from '@/platform/permissions/types';
import type { StoreGet } from '@/store/storeState';

/** What the scanner works with; tests bring their own. */
export interface ScannerServices {
  getAppState: StoreGet;
  server: Pick<
    KalvioApiClient,
    'lookupMedicineByGtin' | 'lookupMedicineByOcr' | 'searchMedicines' | 'contributeMedicine'
  >;
  permissions: Permissions;
  /** Answers false when the page could not be opened. */
  openAppSettings(): Promise<boolean>;
  pickPhoto: typeof pickMedicinePhotoFromGallery;
}
