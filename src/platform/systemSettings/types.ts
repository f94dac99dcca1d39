/** Pages of the system's settings. Each answers false when it could not be opened. */
export interface SystemSettings {
  /** The app's own page, with its permissions. */
  openApp(): Promise<boolean>;
  /** The page that allows this app to install packages. */
  openUnknownSources(): Promise<boolean>;
}
