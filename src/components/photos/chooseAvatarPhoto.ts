import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { isBlockedInBrowser, whyCameraIsBlocked } from '@/notifications/blockedInBrowser';
import { openSystemAppSettings } from '@/notifications/permissions';
import { captureAvatarWithCamera, type PhotoSource, pickAvatarFromGallery } from './pickPhoto';

/** The sheet with the buttons has to be gone before the system shows its own picker. */
const SHEET_CLOSES_MS = 240;

interface SourceTexts {
  needsSettings: TextKey<'family'>;
  refused: TextKey<'family'>;
  failed: TextKey<'report'>;
}

const sources = {
  library: {
    pick: pickAvatarFromGallery,
    texts: {
      needsSettings: 'avatar.photoPermissionSettingsToast',
      refused: 'avatar.galleryDeniedShortToast',
      failed: 'scanner.errors.galleryReadFailed',
    },
  },
  camera: {
    pick: captureAvatarWithCamera,
    texts: {
      needsSettings: 'avatar.cameraPermissionSettingsToast',
      refused: 'avatar.cameraDeniedToast',
      failed: 'scanner.errors.captureFailed',
    },
  },
} satisfies Record<PhotoSource, { pick: typeof pickAvatarFromGallery; texts: SourceTexts }>;

interface Surroundings {
  showToast: (message: string | null) => void;
  /** Said instead of the usual text when the gallery was refused. */
  galleryRefused?: TextKey<'family'>;
}

let isOpening = false;

/**
 * Lets the user take or choose the picture of a member, from a sheet that closes in the same moment. Gives null when
 * there is none, and has then said why, unless the user backed out.
 */
export async function chooseAvatarPhoto(
  from: PhotoSource,
  { showToast, galleryRefused }: Surroundings,
): Promise<string | null> {
  // A second press reaches the sheet while it fades.
  if (isOpening) return null;
  isOpening = true;
  showToast(null);
  await new Promise((resolve) => setTimeout(resolve, SHEET_CLOSES_MS));
  isOpening = false;

  const { pick, texts } = sources[from];
  try {
    const result = await pick();
    if (result.ok) return result.dataUri;
    if ('cancelled' in result) return null;
    if (result.canAskAgain) {
      const refused = (from === 'library' && galleryRefused) || texts.refused;
      showToast(tCore(refused, { ns: 'family' }));
    } else if (isBlockedInBrowser(result)) {
      showToast(tCore(whyCameraIsBlocked(result.status), { ns: 'auth' }));
    } else {
      showToast(tCore(texts.needsSettings, { ns: 'family' }));
      await openSystemAppSettings();
    }
  } catch (error) {
    // Such as a file that is no picture.
    logger.warn('Photos', String(error));
    showToast(tCore(texts.failed, { ns: 'report' }));
  }
  return null;
}
