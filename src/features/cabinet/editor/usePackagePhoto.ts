import { useRef, useState } from 'react';
import { captureMedicinePhotoWithCamera, pickMedicinePhotoFromGallery } from '@/components/photos/pickPhoto';
import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { isBlockedInBrowser, whyCameraIsBlocked } from '@/notifications/blockedInBrowser';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { MedicineEditing } from './useMedicineEditor';

export type PhotoSource = 'camera' | 'gallery';

/** The sheet with the buttons has to be gone before the system shows its own picker. */
const SHEET_CLOSES_MS = 240;

interface SourceEntry {
  pick: typeof pickMedicinePhotoFromGallery;
  denied: TextKey<'cabinet'>;
  failed: TextKey<'report'>;
}

const SOURCES: Record<PhotoSource, SourceEntry> = {
  camera: {
    pick: captureMedicinePhotoWithCamera,
    denied: 'edit.errors.cameraDenied',
    failed: 'scanner.errors.captureFailed',
  },
  gallery: {
    pick: pickMedicinePhotoFromGallery,
    denied: 'edit.errors.galleryDenied',
    failed: 'scanner.errors.galleryReadFailed',
  },
};

type Editing = Pick<MedicineEditing, 'change' | 'setFormErrorMessage' | 'showError'>;

/** The sheet from which the package's photo is taken, chosen or removed. */
export function usePackagePhoto({ change, setFormErrorMessage, showError }: Editing) {
  const [sheetOpen, setSheetOpen] = useState(false);
  const isOpening = useRef(false);

  async function handlePickPhoto(source: PhotoSource) {
    const { pick, denied } = SOURCES[source];
    setFormErrorMessage(null);
    const photo = await pick();
    if (photo.ok) {
      const photoBase64 = photo.base64 ? `data:image/jpeg;base64,${photo.base64}` : photo.uri;
      change({ photoBase64, photoChanged: true });
    } else if ('denied' in photo && isBlockedInBrowser(photo)) {
      useKalvioStore.getState().showToast(tCore(whyCameraIsBlocked(photo.status), { ns: 'auth' }));
    } else if ('denied' in photo) {
      showError(denied);
    }
  }

  async function handlePickPhotoFromSheet(source: PhotoSource) {
    // A second press reaches the sheet while it fades.
    if (isOpening.current) return;
    isOpening.current = true;
    setSheetOpen(false);
    await new Promise((resolve) => setTimeout(resolve, SHEET_CLOSES_MS));
    isOpening.current = false;
    try {
      await handlePickPhoto(source);
    } catch (error) {
      // Such as a file that is no picture.
      logger.warn('Photos', String(error));
      useKalvioStore.getState().showToast(tCore(SOURCES[source].failed, { ns: 'report' }));
    }
  }

  return {
    sheetOpen,
    openSheet: () => setSheetOpen(true),
    closeSheet: () => setSheetOpen(false),
    handlePickPhotoFromSheet,
    removePhoto() {
      setSheetOpen(false);
      change({ photoBase64: '', photoUrl: '', photoChanged: false });
    },
  };
}
