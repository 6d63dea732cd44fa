import { isDone, leavesOutcomeOpen, replyText, type ReplyEnvelope } from "../../services/replies";

/** True if the server has accepted a cancellation or refill. Its provider may still have to carry it out. */
export const isAccepted = (reply: ReplyEnvelope): boolean =>
  isDone(reply) || (!leavesOutcomeOpen(reply) && (reply.pending === true || reply.undecided === true));

/** For an accepted request whose reply doesn't say that it was carried out. `status` is empty if it isn't known. */
export function acceptedText(reply: ReplyEnvelope, status: string): string {
  const state = status ? `حالة الطلب الأصلي الآن: ${status}.` : "حدّث حالة الطلب لتعرف النتيجة.";
  return [replyText(reply, ""), state].filter(Boolean).join("\n");
}
