/** The address with readable spaces and Arabic letters. If it can't be decoded, it was never encoded. */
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
