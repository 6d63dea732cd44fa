/** A file too large to be held whole. */
export interface PackageFile {
  readonly size: number;
  read(offset: number, length: number): Uint8Array<ArrayBuffer>;
}

export function readExactly(file: PackageFile, offset: number, length: number): Uint8Array<ArrayBuffer> {
  const bytes = file.read(offset, length);
  // A short read must stop here, or the caller would parse fewer bytes than it asked for.
  if (bytes.length !== length) throw new Error("The package ends too early.");
  return bytes;
}

/**
 * The offset matters for a subarray, which begins inside its buffer.
 */
export const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength);
