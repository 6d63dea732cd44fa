import { readExactly, viewOf, type ApkFile } from "./apkFile";

/** The offsets of an APK's parts. The signatures are between the packed files and their directory. */
export interface ApkLayout {
  signatures: number;
  directory: number;
  /** The last record, which contains the offset of the directory. */
  end: number;
}

export const END_DIRECTORY_OFFSET = 16;

const END_MARK = 0x06054b50;
const END_SIZE = 22;
const MAX_COMMENT_SIZE = 0xffff;

const DIRECTORY_ENTRY_SIZE = 46;
const FILE_HEADER_SIZE = 30;
const DEFLATED = 8;
/** A few kilobytes can unpack to gigabytes, which would exhaust the phone's memory. */
const MAX_UNPACKED_SIZE = 1024 * 1024;

const SIGNATURES_MARK = "APK Sig Block 42";
const SIGNATURES_FOOTER_SIZE = 8 + SIGNATURES_MARK.length;

const asText = (bytes: Uint8Array) => String.fromCharCode(...bytes);

/** Throws if the file isn't an APK or isn't complete. */
export function findDirectory(file: ApkFile): Omit<ApkLayout, "signatures"> {
  const tailSize = Math.min(file.size, END_SIZE + MAX_COMMENT_SIZE);
  const tail = viewOf(readExactly(file, file.size - tailSize, tailSize));
  for (let at = tailSize - END_SIZE; at >= 0; at -= 1) {
    const isEnd =
      tail.getUint32(at, true) === END_MARK && tail.getUint16(at + 20, true) === tailSize - at - END_SIZE;
    if (!isEnd) continue;
    const end = file.size - tailSize + at;
    const directory = tail.getUint32(at + END_DIRECTORY_OFFSET, true);
    if (directory + tail.getUint32(at + 12, true) === end) return { directory, end };
  }
  throw new Error("The APK has no end.");
}

/** Throws if the APK is only signed by the old scheme 1, which Android no longer accepts for this app. */
export function findSignatures(file: ApkFile, directory: number): number {
  const footer = readExactly(file, directory - SIGNATURES_FOOTER_SIZE, SIGNATURES_FOOTER_SIZE);
  const size = viewOf(footer).getUint32(0, true);
  if (asText(footer.subarray(8)) !== SIGNATURES_MARK) throw new Error("The APK is not signed.");
  return directory - size - 8;
}

/** Loads `fflate` when it is first needed: that takes long and would delay every start of the app. */
function inflate(packed: Uint8Array): Uint8Array {
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  const { inflateSync } = require("fflate") as typeof import("fflate");
  return inflateSync(packed, { out: new Uint8Array(MAX_UNPACKED_SIZE) });
}

/** The unpacked content of the file with this name, or its first part if it is too large. */
export function unpack(file: ApkFile, { directory, end }: Omit<ApkLayout, "signatures">, name: string) {
  const entries = readExactly(file, directory, end - directory);
  const view = viewOf(entries);
  for (let at = 0; at < entries.length;) {
    const nameEnd = at + DIRECTORY_ENTRY_SIZE + view.getUint16(at + 28, true);
    if (asText(entries.subarray(at + DIRECTORY_ENTRY_SIZE, nameEnd)) === name) {
      const header = view.getUint32(at + 42, true);
      const lengths = viewOf(readExactly(file, header + 26, 4));
      const start = header + FILE_HEADER_SIZE + lengths.getUint16(0, true) + lengths.getUint16(2, true);
      const packed = readExactly(file, start, view.getUint32(at + 20, true));
      return view.getUint16(at + 10, true) === DEFLATED ? inflate(packed) : packed;
    }
    at = nameEnd + view.getUint16(at + 30, true) + view.getUint16(at + 32, true);
  }
  throw new Error(`The APK has no ${name}.`);
}
