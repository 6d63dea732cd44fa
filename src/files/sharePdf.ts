import { untilForeground } from "../platform/appState";
import { makeFolder, moveFile } from "../platform/files";
import { printToPdf } from "../platform/print";
import { isSharingAvailable, shareFile } from "../platform/share";
import { SARVO_TEMP_ROOT } from "./folders";

const PDF_FOLDER = `${SARVO_TEMP_ROOT}pdf/`;
/** File names can have 255 bytes, and a character needs up to four. */
const MAX_NAME_LENGTH = 60;

interface PdfDocument {
  /** The file name that the customer sees. */
  name: string;
  dialogTitle: string;
  landscape?: boolean;
  /** Called when the file is ready, which can take a while. If it returns false, the file isn't shared. */
  isWanted?: () => boolean;
}

/**
 * Prints a document to a PDF file and, if the phone can share files, offers it to other apps. They may read it later,
 * so it stays until the storage maintenance deletes it.
 */
export async function sharePdf(
  html: string,
  { name, dialogTitle, landscape, isWanted = () => true }: PdfDocument,
): Promise<void> {
  const printed = await printToPdf(html, { landscape });
  const characters = [...name.replace(/[\\/:*?"<>|\s]+/g, " ").trim()];
  const fileName = `${characters.slice(0, MAX_NAME_LENGTH).join("")}.pdf`;
  const uri = PDF_FOLDER + encodeURIComponent(fileName);
  await makeFolder(PDF_FOLDER);
  await moveFile(printed, uri);
  // In the background, the share sheet would open above another app, or unseen.
  await untilForeground();
  if (isWanted() && (await isSharingAvailable()))
    await shareFile(uri, { mimeType: "application/pdf", dialogTitle });
}
