import { deleteFileQuietly } from "./workingFiles";

/** Holds one working file, and deletes it when it is replaced or cleared. */
export function createOwnedFile() {
  let held = "";

  /** The caller now owns the file and must delete it. Returns "" if there is none. */
  function handOver(): string {
    const uri = held;
    held = "";
    return uri;
  }

  function hold(uri: string): void {
    const before = handOver();
    held = uri;
    if (before !== uri) void deleteFileQuietly(before);
  }

  return { uri: () => held, hold, drop: () => hold(""), handOver };
}
