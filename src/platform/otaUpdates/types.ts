export type UpdateManifest = Readonly<Record<string, unknown>>;

export interface RunningUpdate {
  manifest: UpdateManifest | null;
  channel: string | null;
  runtimeVersion: string | null;
  updateId: string | null;
  /** The running bundle is the one built into the package. */
  isEmbeddedLaunch: boolean;
}

/** The runtime that replaces the app's script bundle without a new package. */
export interface OtaUpdates {
  isEnabled(): boolean;
  running(): RunningUpdate;
  check(): Promise<{ isAvailable: boolean; manifest: UpdateManifest | null }>;
  /** Downloads the newest update; `isNew` is false when it was on the device already. */
  fetch(): Promise<{ isNew: boolean; manifest: UpdateManifest | null }>;
  /** Restarts the app into the newest downloaded update. */
  reload(): Promise<void>;
}
