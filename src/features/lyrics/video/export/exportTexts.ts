import { isForUser, text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";

/** No text with one of these, also inside a longer word, is fit to show. */
const TECHNICAL = /kie|provider|api.key|workers\.dev|https?:\/\/|billing|internal|token/i;

/** What a failure says to the person. */
export function publicError(error: unknown): string {
  const message = text(asRecord(error).message);
  if (!message) return "تعذر تصدير الفيديو.";
  return isForUser(message) && !TECHNICAL.test(message)
    ? message
    : "تعذر تصدير الفيديو على الجهاز. جرّب مجددًا من مكتبتك.";
}

/** Names the video, also as a file. */
export function safeTitle(title: string | undefined): string {
  return (
    text(title)
      .replace(/[\\/:*?"<>|]/g, "_")
      .slice(0, 55) || "Sarvo"
  );
}
