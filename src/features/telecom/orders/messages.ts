import { firstText, isForUser, text } from "../../../lib/text";
import { replyText, type ReplyEnvelope } from "../../../services/replies";
import { getWorkerBaseUrl } from "../../../services/requests/config";

const FAILED = "تعذر تنفيذ العملية، يرجى المحاولة لاحقًا.";
const NO_CONNECTION = "تعذر الاتصال بالخدمة، تحقق من الإنترنت وحاول مرة أخرى.";

const TRANSPORT_WORDS = ["http://", "https://", "failed to fetch", "network request failed", "cloudflare"];
const FAILURE_WORDING =
  /فشل|تعذر|خطأ|مرفوض|رفض|غير\s+متاح|غير\s+صالح|لم\s+يتم|failed|failure|error|invalid|reject|timeout|network/i;

function serverHost(): string {
  try {
    return new URL(getWorkerBaseUrl()).hostname;
  } catch {
    return "";
  }
}

/** True if the text has an address or technical words, which mean nothing to the user. */
export function mentionsTransport(message: string): boolean {
  const words = [serverHost(), ...TRANSPORT_WORDS].filter(Boolean);
  return words.some((word) => message.toLowerCase().includes(word));
}

export function sanitizeUserMessage(message: unknown, fallback = FAILED): string {
  const shown = text(message);
  if (mentionsTransport(shown)) return NO_CONNECTION;
  return isForUser(shown) ? shown : fallback;
}

/** The text for the user of a reply that did not succeed. */
export function getResponseMessage(reply: ReplyEnvelope | null | undefined, fallback?: string): string {
  const first = firstText(reply?.error, reply?.RD, reply?.message);
  return sanitizeUserMessage(replyText(reply, first), fallback);
}

/** True if the text says that the order failed, so that trying again is safe. */
export function isExplicitFailureMessage(message: unknown): boolean {
  return FAILURE_WORDING.test(text(message));
}
