/*
 * For tests: behaves like the native code of `expo-file-system` and `expo-intent-launcher` on a phone, with one APK on a
 * server. A test can replace the APK or break the connection during the download.
 */

export const files = new Map<string, Uint8Array>();

export const server = {
  file: new Uint8Array(),
  tag: '"1"',
  /** The number of bytes that arrive before the connection is lost. */
  reach: Infinity,
  /** The error of a download that isn't completed. */
  breakage: "Software caused connection abort",
  /** The byte at which each download of the file began. */
  starts: [] as number[],
};

interface TaskOptions {
  headers: Record<string, string>;
  onProgress: (progress: { bytesWritten: number; totalBytes: number }) => void;
}

type Place = string | { uri: string };

export const Paths = { cache: { uri: "file:///cache" }, availableDiskSpace: Infinity };
export const FileMode = { ReadOnly: "r" };

export class Directory {
  readonly uri: string;
  constructor(...places: Place[]) {
    this.uri = places.map((place) => (typeof place === "string" ? place : place.uri)).join("/");
  }
  get exists() {
    return this.list().length > 0;
  }
  list() {
    return [...files.keys()].filter((uri) => uri.startsWith(`${this.uri}/`)).map((uri) => new File(uri));
  }
}

export class File {
  readonly uri: string;
  constructor(...places: Place[]) {
    this.uri = new Directory(...places).uri;
  }
  get name() {
    return this.uri.split("/").at(-1);
  }
  get exists() {
    return files.has(this.uri);
  }
  get size() {
    return files.get(this.uri)?.length ?? null;
  }
  get contentUri() {
    return this.uri.replace("file:///", "content://");
  }
  delete() {
    if (!files.delete(this.uri)) throw new Error("The file does not exist.");
  }
  open() {
    const bytes = files.get(this.uri) ?? new Uint8Array();
    return {
      size: bytes.length,
      offset: 0,
      readBytes(length: number) {
        return bytes.slice(this.offset, this.offset + length);
      },
      close() {},
    };
  }
  static createDownloadTask(_url: string, file: File, options: TaskOptions) {
    return new DownloadTask(file.uri, 0, options);
  }
}

export class DownloadTask {
  constructor(
    private readonly uri: string,
    private readonly present: number,
    private readonly options: TaskOptions,
  ) {}
  static fromSavable({ fileUri, resumeData }: { fileUri: string; resumeData: string }, options: TaskOptions) {
    return new DownloadTask(fileUri, Number(resumeData), options);
  }
  async downloadAsync() {
    const { file, tag, reach, starts, breakage } = server;
    const start = this.options.headers["If-Range"] === tag ? this.present : 0;
    starts.push(start);
    const end = Math.min(file.length, start + reach);
    files.set(this.uri, file.slice(0, end));
    this.options.onProgress({ bytesWritten: end, totalBytes: file.length });
    if (end < file.length) throw new Error(`Unable to download a file: ${breakage}`);
  }
  resumeAsync() {
    return this.downloadAsync();
  }
  cancel() {}
}

/** The pages that the phone can open. It refuses all others. */
export const knownPages = new Set<string>();

/** Only settles when the user returns from the page, which doesn't happen in these tests. */
export const startActivityAsync = jest.fn((action: string, _params?: object): Promise<never> => {
  if (!knownPages.has(action)) return Promise.reject(new Error("No Activity found to handle Intent"));
  jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  document.dispatchEvent(new Event("visibilitychange"));
  return new Promise(() => undefined);
});
