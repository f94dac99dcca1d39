export interface SoftKeyboard {
  /** The keyboard's height when it has appeared, 0 when it has gone, until the returned function is called. */
  onHeightChange(listener: (height: number) => void): () => void;
  dismiss(): void;
}
