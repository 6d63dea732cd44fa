import { printToPdf } from "../platform/print";
import { isSharingAvailable, shareFile } from "../platform/share";

/** Prints a document to a PDF file and offers it to other apps, where the phone can do that. */
export async function sharePdf(
  html: string,
  dialogTitle: string,
  options?: { landscape?: boolean },
): Promise<void> {
  const uri = await printToPdf(html, options);
  if (await isSharingAvailable()) await shareFile(uri, { mimeType: "application/pdf", dialogTitle });
}
