import { File, FileMode } from "expo-file-system";
import { readAsStringAsync, writeAsStringAsync } from "expo-file-system/legacy";
import { base64ToBytes } from "../../../../lib/base64";

/** The bytes from `start` up to but not including `end`, in Base64 from the phone's native code. */
export async function readFilePiece(uri: string, start: number, end: number): Promise<string> {
  // expo-file-system fails if it is asked for bytes after the end of the file.
  const length = Math.min(end, new File(uri).size) - start;
  return length > 0 ? readAsStringAsync(uri, { encoding: "base64", position: start, length }) : "";
}

/** Adds to the end of the file, or replaces the bytes at an earlier position. */
export async function writeFilePiece(uri: string, base64: string, position: number): Promise<void> {
  const file = new File(uri);
  if (position === (file.exists ? file.size : 0)) {
    await writeAsStringAsync(uri, base64, { encoding: "base64", append: true });
    return;
  }
  const handle = file.open(FileMode.ReadWrite);
  try {
    handle.offset = position;
    handle.writeBytes(base64ToBytes(base64));
  } finally {
    handle.close();
  }
}
