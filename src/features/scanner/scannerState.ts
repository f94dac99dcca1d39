import type { StoreApi } from 'zustand/vanilla';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import type { CatalogMedicine, OcrLookupResult } from '@/data/server/types';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import type { PermissionAnswer } from '@/platform/permissions/types';

/** By the code on the package, by a photo of the box, or by name. */
export type ScannerMode = 'barcode' | 'ocr' | 'manual';

/** All that the screen shows. It lives as long as the screen is open. */
export interface ScannerState {
  activeKey: ScannerMode;
  torchOn: boolean;
  pictureSize: string | undefined;
  cameraPermission: PermissionAnswer | null;
  requestingPermission: boolean;
  /** Shows the way to the system's settings. */
  permissionHintVisible: boolean;
  /** What was typed, or scanned last. */
  rawCode: string;
  showManualCodeInput: boolean;
  parsed: ParsedMedicineBarcode | null;
  lookupResult: CatalogMedicine | null;
  barcodeNotFoundInCatalog: boolean;
  searchQuery: string;
  /** Of a name search or a photo. */
  results: readonly CatalogMedicine[];
  hasSearchedCatalog: boolean;
  /** The server could not be searched. */
  usedOfflineFallback: boolean;
  ocrResponse: OcrLookupResult | null;
  ocrPreviewUri: string | null;
  /** The server looks for a code or a name. */
  loading: boolean;
  /** A photo is taken or read. */
  ocrBusy: boolean;
  message: string | null;
  signInSuggested: boolean;
}

export type ScannerStore = StoreApi<ScannerState>;

export const INITIAL_STATE: ScannerState = {
  activeKey: 'barcode',
  torchOn: false,
  pictureSize: undefined,
  cameraPermission: null,
  requestingPermission: false,
  permissionHintVisible: false,
  rawCode: '',
  showManualCodeInput: false,
  parsed: null,
  lookupResult: null,
  barcodeNotFoundInCatalog: false,
  searchQuery: '',
  results: [],
  hasSearchedCatalog: false,
  usedOfflineFallback: false,
  ocrResponse: null,
  ocrPreviewUri: null,
  loading: false,
  ocrBusy: false,
  message: null,
  signInSuggested: false,
};

type Hint = Pick<ScannerState, 'message' | 'signInSuggested'>;
type HintKey = Extract<TextKey<'report'>, `scanner.errors.${string}`>;

export const NO_HINT: Hint = { message: null, signInSuggested: false };

/** Both members always change together, so that no hint offers the action of another. */
export function hint(key: HintKey, values?: { message: string }): Hint {
  return hintText(tCore(key, { ns: 'report', ...values }));
}

export function hintText(message: string): Hint {
  return { message, signInSuggested: false };
}

export function signInHint(): Hint {
  return { ...hint('scanner.errors.authRequired'), signInSuggested: true };
}
