/**
 * Defines what is known about a file, and what an upload takes and returns.
 */
export interface FileInfo {
  exists: boolean;
  isFolder: boolean;
  /** Bytes. */
  size: number;
  /** Seconds since 1970. */
  modifiedAt: number;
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
