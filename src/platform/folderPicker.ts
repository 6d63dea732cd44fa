import { Directory, File } from "expo-file-system";
import { StorageAccessFramework } from "expo-file-system/legacy";
import { duringOutsideDialog } from "./outsideDialogs";

/** Lets the user grant a folder of the phone; null when they refused. */
export async function pickFolder(): Promise<string | null> {
  const answer = await duringOutsideDialog(StorageAccessFramework.requestDirectoryPermissionsAsync());
  return answer.granted ? answer.directoryUri : null;
}

/** The copy bears the file's own name. */
export async function copyIntoFolder(folderUri: string, fileUri: string): Promise<void> {
  await new File(fileUri).copy(new Directory(folderUri));
}
