import { moveFile } from "../platform/files";
import { printToPdf } from "../platform/print";
import { isSharingAvailable, shareFile } from "../platform/share";

interface PdfDocument {
  /** What the customer sees of the file before it is opened. */
  name: string;
  dialogTitle: string;
  landscape?: boolean;
}

/** Prints a document to a PDF file and offers it to other apps, where the phone can do that. */
export async function sharePdf(html: string, { name, dialogTitle, landscape }: PdfDocument): Promise<void> {
  const printed = await printToPdf(html, { landscape });
  const fileName = `${name.replace(/[\\/:*?"<>|\s]+/g, " ").trim()}.pdf`;
  const uri = printed.slice(0, printed.lastIndexOf("/") + 1) + encodeURIComponent(fileName);
  await moveFile(printed, uri);
  if (await isSharingAvailable()) await shareFile(uri, { mimeType: "application/pdf", dialogTitle });
}
