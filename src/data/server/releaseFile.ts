/** The release file that the account server serves beside its API, as it stands there: every field may be missing. */
export interface ReleaseFile {
  versionCode?: number;
  versionName?: string;
  downloadUrl?: string;
  sizeBytes?: number;
  sha256?: string;
  signerSha256?: string;
  fileName?: string;
  releaseTitle?: string;
  notes?: string;
  changelog?: string[];
  required?: boolean;
  requiresReinstall?: boolean;
  updatedAt?: string;
}
