import { replyText, type ReplyEnvelope } from "../../../services/replies";

export const NOT_CONNECTED = "تعذر الاتصال بالخدمة. تحقق من الإنترنت وحاول مرة أخرى.";

/** After a time-out, the reply's text refers to the operations log, which can't be opened before signing in. */
export const refusalText = (reply: ReplyEnvelope, fallback: string): string =>
  reply.timeout ? NOT_CONNECTED : replyText(reply, fallback);
