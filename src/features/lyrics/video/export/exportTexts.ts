import { isForUser, text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";

/** Texts with one of these, even inside a longer word, aren't shown to the user. */
const TECHNICAL = /kie|provider|api.key|workers\.dev|https?:\/\/|billing|internal|token/i;

/** The text that the user sees if the export fails. */
export function publicError(error: unknown): string {
  const message = text(asRecord(error).message);
  if (!message) return "تعذر تصدير الفيديو.";
  return isForUser(message) && !TECHNICAL.test(message)
    ? message
    : "تعذر تصدير الفيديو على الجهاز. جرّب مجددًا من مكتبتك.";
}

/** The video's title, without characters that aren't allowed in file names. */
export function safeTitle(title: string | undefined): string {
  return (
    text(title)
      .replace(/[\\/:*?"<>|]/g, "_")
      .slice(0, 55) || "Sarvo"
  );
}
