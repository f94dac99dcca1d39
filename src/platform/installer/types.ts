export interface Installer {
  /** Hands a downloaded package to the system's installer; fails with the system's message. */
  openPackage(contentUri: string): Promise<void>;
}
