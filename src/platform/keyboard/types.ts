export interface SoftKeyboard {
  /** The keyboard's height when it has appeared, 0 when it has gone, until the returned function is called. */
  onHeightChange(listener: (height: number) => void): () => void;
  /** The height is counted from the upper edge of the system's bar below, which the keyboard covers too. */
  readonly isCountedAboveBar: boolean;
  dismiss(): void;
}
