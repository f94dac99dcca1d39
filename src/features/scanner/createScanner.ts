import { createStore } from 'zustand/vanilla';
import { accessTokenOf } from '@/store/storeHelpers';
import { createCameraAccess } from './cameraAccess';
import { createCodeLookup, NO_CODE } from './codeLookup';
import { contributionOf } from './handOver';
import { createNameSearch, offlineMatches } from './nameSearch';
import { createPhotoLookup } from './photoLookup';
import type { ScannerServices } from './scannerServices';
import { INITIAL_STATE, NO_HINT, type ScannerMode, type ScannerState } from './scannerState';
import type { ScanPrefill } from './scanPrefill';
import { createLoadingSign } from './whileLoading';

/**
 * What the scanner knows and does while its screen is open. Answers that come late find the present state, and the
 * present sign-in decides what may be sent: signed out, nothing is.
 */
export function createScanner(services: ScannerServices) {
  const { getAppState, server } = services;
  const store = createStore<ScannerState>(() => INITIAL_STATE);
  const { getState, setState } = store;
  const whileLoading = createLoadingSign(store);
  const camera = createCameraAccess(store, services);
  const codeLookup = createCodeLookup(store, services, whileLoading);
  const cabinet = () => getAppState().snapshot.cabinetMedicines;
  let cabinetAtHandOver: ReturnType<typeof cabinet> | null = null;

  function enterMode(mode: ScannerMode, keepParse: boolean): Partial<ScannerState> {
    const isSignedIn = accessTokenOf(getAppState()) !== null;
    switch (mode) {
      case 'barcode':
        return { results: [], ocrResponse: null, ocrPreviewUri: null, hasSearchedCatalog: false };
      case 'ocr':
        return { ...(!keepParse && NO_CODE), ...(!isSignedIn && { torchOn: false }) };
      case 'manual': {
        const matches = offlineMatches(getState().searchQuery);
        return { torchOn: false, ...(!isSignedIn && matches.hasSearchedCatalog && matches) };
      }
    }
  }

  return {
    store,
    ...camera,
    ...codeLookup,
    ...createPhotoLookup(store, services, camera.handleRequestCameraPermission),
    ...createNameSearch(store, services, whileLoading),

    /** `keepParse` takes the code that was read along to the photo. */
    switchMode(mode: ScannerMode, keepParse = false): void {
      setState({ activeKey: mode, usedOfflineFallback: false, ...NO_HINT, ...enterMode(mode, keepParse) });
    },

    toggleTorch(): void {
      if (getState().cameraPermission?.granted) setState(({ torchOn }) => ({ torchOn: !torchOn }));
      else void camera.handleRequestCameraPermission();
    },

    toggleManualCodeInput(): void {
      setState(({ showManualCodeInput }) => ({ showManualCodeInput: !showManualCodeInput }));
    },

    changeRawCode(rawCode: string): void {
      setState({ rawCode });
    },

    noteHandOver(): void {
      cabinetAtHandOver = cabinet();
    },

    /** Back from the editor. A code whose medicine was saved is dropped: the next one must not get its expiry date. */
    comeToFront(): void {
      if (cabinetAtHandOver && cabinetAtHandOver !== cabinet()) codeLookup.resetBarcodeScan();
      cabinetAtHandOver = null;
    },

    /** Tells the server's catalogue what a code that it lacks stands for. Nobody waits for it. */
    contribute(prefill: ScanPrefill): void {
      const { parsed, lookupResult } = getState();
      const accessToken = accessTokenOf(getAppState());
      if (!parsed?.gtin || lookupResult || !accessToken) return;
      const contribution = contributionOf(prefill, parsed.gtin);
      if (contribution) void server.contributeMedicine(accessToken, contribution);
    },
  };
}

export type Scanner = ReturnType<typeof createScanner>;
