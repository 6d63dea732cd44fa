import { Directory, File } from "expo-file-system";
import { StorageAccessFramework } from "expo-file-system/legacy";
import { duringOutsideDialog } from "./outsideDialogs";

/** Lets the user choose a folder that the app may write to. Returns null if the user refuses. */
export async function pickFolder(): Promise<string | null> {
  const answer = await duringOutsideDialog(StorageAccessFramework.requestDirectoryPermissionsAsync());
  return answer.granted ? answer.directoryUri : null;
}

/** The copy has the same name as the file. */
export async function copyIntoFolder(folderUri: string, fileUri: string): Promise<void> {
  await new File(fileUri).copy(new Directory(folderUri));
}
