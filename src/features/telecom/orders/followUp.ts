import { askInAlert } from "../../../frame/askInAlert";
import { firstText } from "../../../lib/text";
import { sanitizeUserMessage } from "./messages";
import type { SentOrder, TelecomOrder } from "./outcome";
import { asksAboutDuplicate, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

/** What the agent is asked about an order that the server refused for now. */
interface FollowUp {
  title: string;
  question: string;
  yes: string;
  /** What is sent after a yes, as a new order. */
  request: TelecomOrderRequest;
}

/** Null if there is nothing to ask. */
export const findFollowUp = ({ kind, reply, order }: SentOrder): FollowUp | null =>
  kind === "refused" && asksAboutDuplicate(reply, order.request) ? meantAgain(order, reply) : null;

/** The same order succeeded a short while ago. */
function meantAgain({ request }: TelecomOrder, reply: TelecomOrderReply): FollowUp {
  return {
    title: "تنبيه تكرار",
    question: sanitizeUserMessage(
      firstText(reply.userMessage, reply.message, reply.RD),
      "توجد عملية ناجحة حديثة لهذا الرقم. هل تريد تنفيذ عملية جديدة؟",
    ),
    yes: "تنفيذ جديد",
    request: { ...request, force_recharge: true },
  };
}

export const askFollowUp = ({ title, question, yes }: FollowUp): Promise<boolean> =>
  askInAlert(title, question, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: yes, style: "destructive", answer: true },
  ]);
