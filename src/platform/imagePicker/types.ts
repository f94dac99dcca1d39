export interface PickOptions {
  from: 'library' | 'camera';
  /** Holds the crop to a square; otherwise the user crops freely. */
  square: boolean;
  /** From 0 (smallest file) to 1 (best picture). */
  quality: number;
}

export interface PickedImage {
  uri: string;
  /** The picture's data without a prefix. */
  base64?: string;
}

export interface ImagePicker {
  /** Null when the user backed out. The permission is asked for through `permissions`. */
  pick(options: PickOptions): Promise<PickedImage | null>;
}
