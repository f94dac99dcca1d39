type Drawable = HTMLVideoElement | ImageBitmap;

export interface JpegOptions {
  /** From 0 (smallest file) to 1 (best picture). */
  quality: number;
  /** Cuts the middle square out. */
  square?: boolean;
  /** The longer side's limit in pixels; larger pictures are scaled down. */
  longestSide?: number;
}

export interface Jpeg {
  /** A data address, which needs no file. */
  uri: string;
  base64: string;
}

/** Draws a picture anew, which also leaves out what its file tells about place and time. */
export function toJpeg(
  source: Drawable,
  { quality, square = false, longestSide = Infinity }: JpegOptions,
): Jpeg {
  const [width, height] =
    source instanceof HTMLVideoElement
      ? [source.videoWidth, source.videoHeight]
      : [source.width, source.height];
  const side = Math.min(width, height);
  const cut = square ? { width: side, height: side } : { width, height };
  const scale = Math.min(1, longestSide / Math.max(cut.width, cut.height));

  const canvas = document.createElement('canvas');
  canvas.width = Math.round(cut.width * scale);
  canvas.height = Math.round(cut.height * scale);
  const drawing = canvas.getContext('2d');
  if (!drawing) throw new Error('The browser gives no canvas to draw on');
  // JPEG knows no transparency: it would turn black.
  drawing.fillStyle = 'white';
  drawing.fillRect(0, 0, canvas.width, canvas.height);
  const left = (width - cut.width) / 2;
  const top = (height - cut.height) / 2;
  drawing.drawImage(source, left, top, cut.width, cut.height, 0, 0, canvas.width, canvas.height);

  const uri = canvas.toDataURL('image/jpeg', quality);
  return { uri, base64: uri.slice(uri.indexOf(',') + 1) };
}
