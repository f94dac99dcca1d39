/*
 * Turns a photo of a box, taken with the camera or picked from the gallery, into a server answer
 * that is written to the scanner's store. Both ways in end in submitOcrImage, which checks the
 * access token and the image before it sends anything, then stores either what was found or a
 * hint. The camera is reached through cameraRef, which the view that draws it has to fill; until
 * then a capture only leaves a hint. Screens learn of progress and outcome from the store, as the
 * handlers themselves return nothing.
 */
import { createRef } from 'react';
import { logger } from '@/core/logger';
import type { OcrLookupResult } from '@/data/server/types';
import { trimmed } from '@/domain/records/storedTexts';
import type { CameraHandle } from '@/platform/camera/types';
import { accessTokenOf } from '@/store/storeHelpers';
import { pickOptimalOcrPictureSize } from './pictureSize';
import type { ScannerServices } from './scannerServices';
import { hint, hintText, NO_HINT, type ScannerStore, signInHint } from './scannerState';
import { nameOf } from './scanPrefill';

const PHOTO_QUALITY = 0.68;
/** What the server takes, in characters of base64. */
const LONGEST_IMAGE = 3_800_000;
const DATA_ADDRESS_PREFIX = /^data:image\/[^;]+;base64,/;

/** Has the server read a photo of the box. */
export function createPhotoLookup(
  scanner: ScannerStore,
  { getAppState, server, pickPhoto }: ScannerServices,
  requestCamera: () => Promise<boolean>,
) {
  const { getState, setState } = scanner;
  const cameraRef = createRef<CameraHandle>();

  async function submitOcrImage(base64: string, previewUri?: string): Promise<void> {
    const accessToken = accessTokenOf(getAppState());
    if (!accessToken) return setState({ ocrBusy: false, ...signInHint() });
    // The server gets bare base64: "data:image/png;base64,AAAA" is sent as "AAAA". Text without
    // such a prefix is only trimmed.
    const image = base64.replace(DATA_ADDRESS_PREFIX, '').trim();
    if (!image) return setState({ ocrBusy: false, ...hint('scanner.errors.photoReadFailed') });
    // Measured after the prefix is cut. Base64 writes 3 bytes as 4 characters, so 3,800,000
    // characters hold about 2.85 million bytes of picture; exactly that length still passes.
    if (image.length > LONGEST_IMAGE) {
      return setState({ ocrBusy: false, ...hint('scanner.errors.photoTooLarge') });
    }

    // Without a previewUri the spread adds nothing, so the former ocrPreviewUri stays in the
    // store.
    setState({ ocrBusy: true, ...NO_HINT, ...(previewUri && { ocrPreviewUri: previewUri }) });
    const gtin = getState().parsed?.gtin ?? undefined;
    const answer = await server.lookupMedicineByOcr(image, gtin, accessToken);
    if (answer.ok) {
      const { data } = answer;
      const name = recognisedName(data);
      // One sign of success is enough to leave out the hint: a name that was read without any
      // candidates still opens the search.
      const isUnclear = !data.found && !data.parsed?.name && !data.candidates?.length;
      setState({
        ocrBusy: false,
        ocrResponse: data,
        results: data.candidates ?? [],
        // So that the search opens on it.
        ...(name && { searchQuery: name }),
        ...(isUnclear && hint('scanner.errors.ocrUnclear')),
      });
    } else {
      // A 401 means that the server did not accept the token, so signing in is offered as if there
      // were none. Other failures show the message of the answer.
      const isRefused = answer.kind === 'server' && answer.status === 401;
      const reason = isRefused ? signInHint() : hint('scanner.errors.ocrFailed', { message: answer.message });
      setState({ ocrBusy: false, ocrResponse: null, results: [], ...reason });
    }
  }

  return {
    cameraRef,
    submitOcrImage,

    async handleCameraReady(): Promise<void> {
      // A camera that does not name its sizes keeps its own.
      const sizes = await cameraRef.current?.getPictureSizes().catch(() => []);
      const pictureSize = pickOptimalOcrPictureSize(sizes ?? []);
      if (pictureSize) setState({ pictureSize });
    },

    async handleCaptureOcrPhoto(): Promise<void> {
      if (!getState().cameraPermission?.granted) {
        // The camera starts now, and takes its picture with the next press.
        const isAllowed = await requestCamera();
        // Read from the store again, because the request may have changed the permission. Where
        // the camera is unsupported, no hint asks for it.
        const isAbsent = getState().cameraPermission?.status === 'unsupported';
        if (!isAllowed && !isAbsent) setState(hint('scanner.errors.cameraPermissionRequired'));
        return;
      }
      const camera = cameraRef.current;
      if (!camera) return setState(hint('scanner.errors.cameraStarting'));
      setState({ ocrBusy: true, ...NO_HINT });
      try {
        const photo = await camera.takePhoto({ quality: PHOTO_QUALITY, base64: true });
        if (photo.base64) await submitOcrImage(photo.base64, photo.uri);
        else setState({ ocrBusy: false, ...hint('scanner.errors.captureFailed') });
      } catch (error) {
        // This is false for a thrown value that is no Error and '' for an Error without text; both
        // get the general hint.
        const message = error instanceof Error && error.message;
        setState({ ocrBusy: false, ...(message ? hintText(message) : hint('scanner.errors.cameraError')) });
      }
    },

    async handlePickOcrGalleryPhoto(): Promise<void> {
      setState(NO_HINT);
      try {
        const photo = await pickPhoto();
        // Awaited inside the try, so that a failure while sending ends in the catch below, too. An
        // answer that is neither ok nor denied leaves the hint cleared.
        if (photo.ok && photo.base64) await submitOcrImage(photo.base64, photo.uri);
        else if (photo.ok) setState(hint('scanner.errors.galleryReadFailed'));
        else if ('denied' in photo) setState(hint('scanner.errors.galleryDenied'));
      } catch (error) {
        // Such as a file that is no picture.
        logger.warn('Scanner', String(error));
        setState(hint('scanner.errors.galleryReadFailed'));
      }
    },

    resetOcrScan(): void {
      setState({ ocrResponse: null, ocrPreviewUri: null, results: [], ...NO_HINT });
    },
  };
}

/**
 * The name read from the box wins over the catalogue's. With no name and no candidates this gives
 * '', and the caller then leaves searchQuery as it was.
 */
function recognisedName({ parsed, candidates }: OcrLookupResult): string {
  const [first] = candidates ?? [];
  return trimmed(parsed?.name) || first?.displayName || (first ? nameOf(first) : '');
}
