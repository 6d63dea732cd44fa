export interface FileInfo {
  exists: boolean;
  isFolder: boolean;
  /** Bytes. */
  size: number;
  /** Seconds since 1970. */
  modifiedAt: number;
}

export interface DownloadOptions {
  headers?: Record<string, string>;
  /** `expected` is -1 when the server does not say how long the file is. */
  onProgress?: (written: number, expected: number) => void;
}

export interface DownloadResult {
  uri: string;
  status: number;
  headers: Record<string, string>;
}

export interface Download {
  /** Gives null when the download was stopped. */
  start(): Promise<DownloadResult | null>;
  stop(): Promise<void>;
}

export interface UploadOptions {
  method: "PUT" | "POST" | "PATCH";
  headers: Record<string, string>;
}

export interface UploadResult {
  status: number;
  headers: Record<string, string>;
  body: string;
}
