/** Blanks and Arabic letters as they are. An address that cannot be decoded was never encoded. */
export function decodedAddress(uri: string): string {
  try {
    return decodeURIComponent(uri);
  } catch {
    return uri;
  }
}

/** The last part of a file's address, readable. */
export function fileNameIn(uri: string): string {
  return decodedAddress(uri.slice(uri.lastIndexOf("/") + 1));
}
