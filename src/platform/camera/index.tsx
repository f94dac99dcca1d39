import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import type { LiveCameraProps } from './types';

export function LiveCamera({
  ref,
  style,
  torchOn = false,
  pictureSize,
  barcodeTypes = [],
  onReady,
  onFailed,
  onBarcodeScanned,
}: LiveCameraProps) {
  const view = useRef<CameraView>(null);

  useImperativeHandle(ref, () => ({
    getPictureSizes: async () => (await view.current?.getAvailablePictureSizesAsync()) ?? [],
    async takePhoto({ quality, base64 }) {
      if (!view.current) throw new Error('The camera is not running');
      const photo = await view.current.takePictureAsync({ quality, base64, exif: false });
      return { uri: photo.uri, base64: photo.base64 };
    },
  }));

  const scans = barcodeTypes.length > 0;
  return (
    <CameraView
      ref={view}
      style={style}
      facing="back"
      enableTorch={torchOn}
      pictureSize={pictureSize}
      barcodeScannerSettings={scans ? { barcodeTypes: [...barcodeTypes] } : undefined}
      onBarcodeScanned={scans ? onBarcodeScanned : undefined}
      onCameraReady={onReady}
      onMountError={() => onFailed?.()}
    />
  );
}
