export interface Installer {
  /** Whether packages can be installed here at all. */
  readonly isSupported: boolean;
  /** Hands a downloaded package to the system's installer; fails with the system's message. */
  openPackage(contentUri: string): Promise<void>;
}
