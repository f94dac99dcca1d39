/** One language's notes of a release. */
export interface LocalizedReleaseEntry {
  releaseTitle?: string;
  /** Read only where `releaseTitle` is missing. */
  title?: string;
  notes?: string;
  /** Read only where `notes` is missing. */
  summary?: string;
  changelog?: unknown;
}

export interface ReleaseNotesSource extends LocalizedReleaseEntry {
  localized?: Record<string, LocalizedReleaseEntry>;
  versionName?: string;
  versionCode?: number;
  publishedAt?: string;
}

/** Release notes in one language; a text that is empty after trimming is absent. */
export interface ParsedReleaseNotes {
  title?: string;
  summary?: string;
  items: string[];
  rawNotes?: string;
  versionName?: string;
  versionCode?: number;
  publishedAt?: string;
}

/** A new application package on offer. */
export interface PackageUpdate {
  /** Equal keys mean the same offer. */
  key: string;
  /** Every package update is offered so, whatever `required` says. */
  kind: 'apk-required';
  versionName: string;
  versionCode: number;
  sizeBytes: number;
  downloadUrl: string;
  sha256?: string;
  signerSha256?: string;
  updatedAt: string;
  fileName: string;
  releaseTitle?: string;
  notes?: string;
  changelog: string[];
  required?: boolean;
  requiresReinstall?: boolean;
}

/** An over-the-air update that waits for the next start. */
export interface OverTheAirUpdate {
  key: string;
  kind: 'ota-ready';
  updateId: string | null;
  releaseTitle?: string;
  notes?: string;
  changelog: string[];
}

export type AvailableUpdate = PackageUpdate | OverTheAirUpdate;
