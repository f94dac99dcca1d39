import { BarcodeDetector, setZXingModuleOverrides } from 'barcode-detector/ponyfill';
import decoderAddress from 'zxing-wasm/reader/zxing_reader.wasm';
import type { BarcodeType, ScannedBarcode } from './types';

// The decoder would otherwise be fetched from a public server.
setZXingModuleOverrides({ locateFile: () => String(decoderAddress) });

const FORMATS = {
  datamatrix: 'data_matrix',
  ean13: 'ean_13',
  ean8: 'ean_8',
  code128: 'code_128',
  qr: 'qr_code',
} as const satisfies Record<BarcodeType, string>;

export type ReadBarcode = (video: HTMLVideoElement) => Promise<ScannedBarcode | null>;

/** Gives a function that looks for a code of these types in the video's present frame. */
export function createBarcodeReader(types: readonly BarcodeType[]): ReadBarcode {
  const detector = new BarcodeDetector({ formats: types.map((type) => FORMATS[type]) });
  return async (video) => {
    const [found] = await detector.detect(video);
    return found
      ? { type: types.find((type) => FORMATS[type] === found.format) ?? found.format, data: found.rawValue }
      : null;
  };
}
