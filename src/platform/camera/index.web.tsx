import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { toJpeg } from '../jpeg';
import type { ReadBarcode } from './barcodeReader';
import type { LiveCameraProps, ScannedBarcode } from './types';
import { showCamera } from './videoCamera';

/** Between two looks for a code: often enough to feel immediate, and the page stays smooth. */
const SCAN_PAUSE_MS = 200;
const PICTURE_SIZES = ['640x480', '1280x720', '1920x1080', '3840x2160'];

export function LiveCamera(props: LiveCameraProps) {
  const { ref, style, torchOn = false, pictureSize, barcodeTypes = [] } = props;
  const video = useRef<HTMLVideoElement>(null);
  /** Null until the camera runs, and when the browser gives none. */
  const [track, setTrack] = useState<MediaStreamTrack | null>(null);
  const scannedTypes = barcodeTypes.join();
  const reportReady = useEffectEvent(() => props.onReady?.());
  const reportFailure = useEffectEvent(() => props.onFailed?.());
  const reportBarcode = useEffectEvent((barcode: ScannedBarcode) => props.onBarcodeScanned?.(barcode));

  useImperativeHandle(ref, () => ({
    getPictureSizes: async () => (track ? listPictureSizes(track) : []),
    async takePhoto({ quality }) {
      if (!video.current || !track) throw new Error('The camera is not running');
      return toJpeg(video.current, { quality });
    },
  }));

  useEffect(() => {
    if (!video.current) return;
    const mounted = new AbortController();
    const fail = () => {
      if (!mounted.signal.aborted) reportFailure();
    };
    showCamera(video.current, mounted.signal).then((started) => {
      started.onended = fail;
      setTrack(started);
    }, fail);
    return () => mounted.abort();
  }, []);

  useEffect(() => {
    if (track) reportReady();
  }, [track]);

  useEffect(() => {
    if (track) applySettings(track, torchOn, pictureSize);
  }, [track, torchOn, pictureSize]);

  useEffect(() => {
    if (!track || !scannedTypes) return;
    let stopped = false;
    async function scan(read: ReadBarcode) {
      while (!stopped && video.current) {
        const barcode = await read(video.current);
        if (barcode && !stopped) reportBarcode(barcode);
        await new Promise((resolve) => setTimeout(resolve, SCAN_PAUSE_MS));
      }
    }
    loadReader(barcodeTypes)
      .then(scan)
      .catch((error) => {
        if (stopped) return;
        console.warn('Codes cannot be scanned', error);
        reportFailure();
      });
    return () => {
      stopped = true;
    };
  }, [track, scannedTypes]);

  return (
    <View style={style}>
      <video ref={video} style={{ width: '100%', height: '100%', objectFit: 'cover' }} />
    </View>
  );
}

async function loadReader(barcodeTypes: NonNullable<LiveCameraProps['barcodeTypes']>): Promise<ReadBarcode> {
  const { createBarcodeReader } = await import('./barcodeReader');
  return createBarcodeReader(barcodeTypes);
}

function listPictureSizes(track: MediaStreamTrack): string[] {
  // Not every browser tells what its camera can do: then the video's own size stays.
  const { width, height } = track.getCapabilities?.() ?? {};
  return PICTURE_SIZES.filter((size) => {
    const [wide, high] = size.split('x').map(Number);
    return wide <= (width?.max ?? 0) && high <= (height?.max ?? 0);
  });
}

/** One call for both: each replaces what the one before has set. A camera without a torch ignores it. */
function applySettings(track: MediaStreamTrack, torchOn: boolean, pictureSize: string | undefined): void {
  const [width, height] = pictureSize?.split('x').map(Number) ?? [];
  const torch: MediaTrackConstraintSet & { torch: boolean } = { torch: torchOn };
  track.applyConstraints({ width, height, advanced: [torch] }).catch(() => {});
}
