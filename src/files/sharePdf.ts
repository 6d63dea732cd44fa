import { makeFolder, moveFile } from "../platform/files";
import { printToPdf } from "../platform/print";
import { isSharingAvailable, shareFile } from "../platform/share";
import { SARVO_TEMP_ROOT } from "./folders";
import { inDialogQueue } from "./systemDialogs";

const PDF_FOLDER = `${SARVO_TEMP_ROOT}pdf/`;
/** File names can have 255 bytes, and a character needs up to four. */
const MAX_NAME_LENGTH = 60;

interface PdfDocument {
  /** The file name that the customer sees. */
  name: string;
  dialogTitle: string;
  landscape?: boolean;
  /**
   * Called when the file is ready or has failed, which can take two minutes. If it returns false, the file isn't shared
   * and the failure isn't reported.
   */
  isWanted?: () => boolean;
}

/**
 * Prints a document to a PDF file and, if the phone can share files, offers it to other apps. They may read it later,
 * so it stays until the storage maintenance deletes it.
 */
export async function sharePdf(html: string, document: PdfDocument): Promise<void> {
  const { dialogTitle, isWanted = () => true } = document;
  try {
    const uri = await printFile(html, document);
    await inDialogQueue(async () => {
      if (isWanted() && (await isSharingAvailable()))
        await shareFile(uri, { mimeType: "application/pdf", dialogTitle });
    });
  } catch (error) {
    if (isWanted()) throw error;
  }
}

async function printFile(html: string, { name, landscape }: PdfDocument): Promise<string> {
  const printed = await printToPdf(html, { landscape });
  const characters = [...name.replace(/[\\/:*?"<>|\s]+/g, " ").trim()];
  const fileName = `${characters.slice(0, MAX_NAME_LENGTH).join("")}.pdf`;
  const uri = PDF_FOLDER + encodeURIComponent(fileName);
  await makeFolder(PDF_FOLDER);
  await moveFile(printed, uri);
  return uri;
}
