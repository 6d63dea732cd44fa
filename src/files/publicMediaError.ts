import { text } from "../lib/text";
import { asRecord } from "../lib/values";

/** Words of addresses, services and the phone's inner workings: no text that holds one is fit to show. */
const TECHNICAL_MARKERS = [
  /https?:|file:|content:/i,
  /provider|bearer|api.?key|credit|native|exception|\bstack\b/i,
  /suno|سونو|\b(kie|kei)\b/i,
  /unable to resolve host|no address associated with hostname|hostname|workers\.dev|bucket|r2/i,
  /ENOENT|EACCES|\/data\/|\/storage\/|DocumentPicker|FileSystem/i,
];

/** The failure's text where it is Arabic and says nothing technical, else the fallback. */
export function publicMediaError(
  error: unknown,
  fallback = "تعذر تجهيز الملف. تحقق من الاتصال والمساحة المتاحة.",
): string {
  const message = text(asRecord(error).message || error);
  const isPublic =
    /[\u0600-\u06FF]/.test(message) && !TECHNICAL_MARKERS.some((marker) => marker.test(message));
  return isPublic ? message : fallback;
}
