/*
 * Replaces the phone's share sheet with a panel in the page. Each call notes what was shared in
 * the sandbox records, opens the panel and settles once the user has chosen or closed it. Files
 * can be downloaded or opened for printing, and text can be copied.
 */
import type { AlertButton } from "./alert";
import { writeClipboard } from "./clipboard";
import { fileNameIn } from "./fileName";
import { openDialog } from "./web/dialog";
import { download } from "./web/download";
import { element } from "./web/elements";
import { readFile } from "./web/fileStore";
import { sandboxRecords } from "./web/sandboxControls";

export async function isSharingAvailable(): Promise<boolean> {
  return true;
}

/**
 * Returns a handler, so the object address is created only when the button is pressed.
 */
const openInNewTab = (content: Blob) => () => window.open(URL.createObjectURL(content), "_blank");

/** Resolves when the panel is closed. */
export async function shareFile(
  uri: string,
  { mimeType, dialogTitle = "مشاركة الملف" }: { mimeType?: string; dialogTitle?: string },
): Promise<void> {
  // If reading fails, the call rejects before anything is recorded or shown.
  const content = await readFile(uri);
  const name = fileNameIn(uri);
  const type = mimeType ?? content.type;
  // Recorded before the user chooses, so an entry doesn't prove that the file was taken.
  sandboxRecords.shared.push({ name, mimeType: type, text: "" });

  // In the browser, `printToPdf` stores a web page instead of a PDF. The browser itself can print it.
  const isPrintedPage = content.type.startsWith("text/html");
  const use: AlertButton = isPrintedPage
    ? { text: "عرض للطباعة", onPress: openInNewTab(content) }
    : { text: "تنزيل", onPress: () => download(content, name) };

  await new Promise<void>((resolve) => {
    openDialog({
      testId: "share-panel",
      title: dialogTitle,
      content: isPrintedPage ? [] : [element("pre", { dir: "ltr", textContent: name })],
      buttons: [
        { ...use, onPress: () => [use.onPress?.(), resolve()] },
        { text: "إغلاق", style: "cancel", onPress: resolve },
      ],
      onDismiss: resolve,
    });
  });
}

export function shareText(text: string, title = "مشاركة النص"): Promise<{ shared: boolean }> {
  sandboxRecords.shared.push({ name: "", mimeType: "text/plain", text });
  return new Promise((resolve) => {
    // The first call of resolve counts: if the panel is dismissed before copying has finished, the
    // result stays false.
    const leave = () => resolve({ shared: false });
    openDialog({
      testId: "share-panel",
      title,
      content: [element("pre", { textContent: text })],
      buttons: [
        {
          text: "نسخ",
          // A refused clipboard ends in leave and gives shared: false instead of a rejection.
          onPress: () => void writeClipboard(text).then(() => resolve({ shared: true }), leave),
        },
        { text: "إغلاق", style: "cancel", onPress: leave },
      ],
      onDismiss: leave,
    });
  });
}
