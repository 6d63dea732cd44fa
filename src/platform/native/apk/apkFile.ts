/** A file that is too large for the memory, and so is read in parts. */
export interface ApkFile {
  readonly size: number;
  read(offset: number, length: number): Uint8Array<ArrayBuffer>;
}

export function readExactly(file: ApkFile, offset: number, length: number): Uint8Array<ArrayBuffer> {
  const bytes = file.read(offset, length);
  if (bytes.length !== length) throw new Error("The APK ends too early.");
  return bytes;
}

export const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength);
