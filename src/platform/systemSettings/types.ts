/** Pages of the system's settings. Each answers false when it could not be opened. */
export interface SystemSettings {
  /** False where none of them ever opens: screens then say where to look, and offer no button. */
  isSupported: boolean;
  /** The app's own page, with its permissions. */
  openApp(): Promise<boolean>;
  /** The page that allows this app to install packages. */
  openUnknownSources(): Promise<boolean>;
}
