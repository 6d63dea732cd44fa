/** A file that is too large for the memory, and so is read in parts. */
export interface ApkFile {
  readonly size: number;
  read(offset: number, length: number): Uint8Array<ArrayBuffer>;
}

/** Much more than any part that is read at once. A damaged length could exhaust the phone's memory. */
const MAX_LENGTH = 16 * 1024 * 1024;

export function readExactly(file: ApkFile, offset: number, length: number): Uint8Array<ArrayBuffer> {
  if (length > MAX_LENGTH) throw new Error("A part of the APK is too large.");
  const bytes = file.read(offset, length);
  if (bytes.length !== length) throw new Error("The APK ends too early.");
  return bytes;
}

export const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength);
