import { fileNameIn } from "./fileName";
import { download } from "./web/download";
import { readFile } from "./web/fileStore";

/** A page can only write to the browser's downloads. */
export async function pickFolder(): Promise<string | null> {
  return "downloads";
}

export async function copyIntoFolder(_folderUri: string, fileUri: string): Promise<void> {
  download(await readFile(fileUri), fileNameIn(fileUri));
}
