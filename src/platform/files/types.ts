export interface DownloadProgress {
  bytesWritten: number;
  /** 0 when the server gives no length. */
  totalBytes: number;
}

export interface FileDownload {
  /** The file's address, or null when the download was cancelled. */
  result: Promise<string | null>;
  cancel(): Promise<void>;
}

export interface PickedFile {
  /** In bytes. */
  size: number;
  text(): Promise<string>;
}

/** Files in the app's cache folder. Addresses are URIs made by `cacheUri`. */
export interface Files {
  /** Address of a file or folder in the cache folder, from a path such as "exports/report.csv"; creates nothing. */
  cacheUri(path: string): string;
  /** Writes UTF-8 text, creating missing folders. */
  writeText(uri: string, text: string): Promise<void>;
  readText(uri: string): Promise<string>;
  /** The size is 0 for a folder or an absent file. */
  getInfo(uri: string): Promise<{ exists: boolean; size: number }>;
  /** Names of what a folder holds; empty when it does not exist. */
  list(folderUri: string): Promise<string[]>;
  /** Deletes a file, or a folder with everything in it; nothing happens when it is absent. */
  delete(uri: string): Promise<void>;
  /** An address of the same file that other apps may read, or "" when there is none. */
  getContentUri(uri: string): Promise<string>;
  /** Has the user choose one of his own files, of any kind; null when he chooses none. */
  pick(): Promise<PickedFile | null>;
  /** Downloads an address into a file; goes on while the app is in the background. */
  download(url: string, uri: string, onProgress: (progress: DownloadProgress) => void): FileDownload;
}
