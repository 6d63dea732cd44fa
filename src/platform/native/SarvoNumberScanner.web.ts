/*
 * Opens a dialog with a text field and resolves one promise with whatever ends it first: the typed
 * text, a cancellation or the time limit. These ends all go through finish, which fills the fields
 * they leave out with empty defaults. Typed text comes back as rawText while phone stays empty.
 */
import { openDialog } from "../web/dialog";
import { element } from "../web/elements";

interface ScannerOptions {
  timeoutMs: number;
  title: string;
  hint: string;
}

interface ScannerReply {
  rawText: string;
  phone: string;
  cancelled: boolean;
  errorCode: string;
  message: string;
  durationMs: number;
}

/** Stands in for the camera: what is typed counts as the text that the camera read. */
export const SarvoNumberScanner = {
  startScannerAsync({ timeoutMs, title, hint }: ScannerOptions): Promise<ScannerReply> {
    return new Promise((resolve) => {
      const startedAt = Date.now();
      const field = element("textarea", { rows: 4, dir: "auto", placeholder: hint, testId: "scanner-text" });

      // May run more than once, because a settled promise ignores later calls of resolve. It reads
      // timeout, which is declared further down, so it must not run before openDialog has
      // returned.
      const finish = (reply: Partial<ScannerReply>) => {
        clearTimeout(timeout);
        const durationMs = Date.now() - startedAt;
        resolve({
          rawText: "",
          phone: "",
          cancelled: false,
          errorCode: "",
          message: "",
          durationMs,
          ...reply,
        });
      };
      const close = openDialog({
        testId: "number-scanner",
        title,
        message: "اكتب النص الذي تقرؤه الكاميرا",
        content: [field],
        buttons: [
          { text: "قراءة", onPress: () => finish({ rawText: field.value }) },
          { text: "إلغاء", style: "cancel", onPress: () => finish({ cancelled: true }) },
        ],
        onDismiss: () => finish({ cancelled: true }),
      });
      const timeout = setTimeout(() => {
        close();
        finish({ errorCode: "SCAN_TIMEOUT" });
      }, timeoutMs);
    });
  },
};
