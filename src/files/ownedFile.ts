import { deleteFileQuietly } from "./workingFiles";

/** A place for one working file, which is deleted when another one takes its place or nothing does. */
export function createOwnedFile() {
  let held = "";

  /** The file is the caller's from now on; "" when there is none. */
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
