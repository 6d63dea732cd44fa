import { isForUser, text } from "../lib/text";
import { asRecord } from "../lib/values";

/** Technical words, such as parts of addresses and names of services. Texts with one of them aren't shown. */
const TECHNICAL_MARKERS = [
  /https?:|file:|content:/i,
  /provider|bearer|api.?key|credit|native|exception|\bstack\b/i,
  /suno|سونو|\b(kie|kei)\b/i,
  /unable to resolve host|no address associated with hostname|hostname|workers\.dev|bucket|r2/i,
  /ENOENT|EACCES|\/data\/|\/storage\/|DocumentPicker|FileSystem/i,
];

/** The error's text if it is Arabic and not technical, else the fallback. */
export function publicMediaError(
  error: unknown,
  fallback = "تعذر تجهيز الملف. تحقق من الاتصال والمساحة المتاحة.",
): string {
  const message = text(asRecord(error).message || error);
  const isPublic = isForUser(message) && !TECHNICAL_MARKERS.some((marker) => marker.test(message));
  return isPublic ? message : fallback;
}
