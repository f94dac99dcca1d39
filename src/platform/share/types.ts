export interface Share {
  /** Opens the share sheet for a text. Resolves when it closes, shared or not; fails when it cannot be opened. */
  text(message: string, title?: string): Promise<void>;
  isFileSharingAvailable(): Promise<boolean>;
  /** Opens the share sheet for a file of `files` or `print`, and resolves when it closes. */
  file(uri: string, options: { mimeType: string; title: string }): Promise<void>;
}
