import { File, FileMode } from "expo-file-system";
import { readAsStringAsync, writeAsStringAsync } from "expo-file-system/legacy";
import { base64ToBytes } from "../../../../lib/base64";

/** The bytes from `start` to before `end` in Base64, as the phone itself writes it. */
export async function readFilePiece(uri: string, start: number, end: number): Promise<string> {
  // Asked for bytes behind the file's end, the package fails.
  const length = Math.min(end, new File(uri).size) - start;
  return length > 0 ? readAsStringAsync(uri, { encoding: "base64", position: start, length }) : "";
}

/** Adds to the file's end, or replaces what stands at an earlier place. */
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
