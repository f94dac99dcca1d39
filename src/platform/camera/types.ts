import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type BarcodeType = 'datamatrix' | 'ean13' | 'ean8' | 'code128' | 'qr';

export interface ScannedBarcode {
  type: string;
  data: string;
}

export interface CameraPhoto {
  uri: string;
  /** The picture's data without a prefix. */
  base64?: string;
}

export interface CameraHandle {
  /** Sizes as "1280x720" texts. */
  getPictureSizes(): Promise<string[]>;
  /** A JPEG without the camera's own notes (place, time); quality from 0 to 1. */
  takePhoto(options: { quality: number; base64: boolean }): Promise<CameraPhoto>;
}

/** The back camera's live picture. It runs from mounting to unmounting. */
export interface LiveCameraProps {
  ref?: Ref<CameraHandle>;
  style?: StyleProp<ViewStyle>;
  torchOn?: boolean;
  pictureSize?: string;
  /** None or an empty list: nothing is scanned. */
  barcodeTypes?: readonly BarcodeType[];
  onReady?: () => void;
  /** It did not start, or no longer works: refused, used by another program, pulled out. Only a new one tries again. */
  onFailed?: () => void;
  onBarcodeScanned?: (barcode: ScannedBarcode) => void;
}
