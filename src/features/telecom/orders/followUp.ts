import { askInAlert } from "../../../frame/askInAlert";
import { rialsText } from "../../../lib/money";
import { firstText } from "../../../lib/text";
import { sanitizeUserMessage } from "./messages";
import type { SentOrder, TelecomOrder } from "./outcome";
import { readNewPrice } from "./priceGuard";
import { asksAboutDuplicate, priceGuardResponse, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

/** What the agent is asked about an order that the server refused for now. */
interface FollowUp {
  title: string;
  question: string;
  yes: string;
  /** What is sent after a yes, as a new order. */
  request: TelecomOrderRequest;
}

/** Null if there is nothing to ask. A new price of the order in the form is shown on the sheet instead. */
export function findFollowUp({ kind, reply, order }: SentOrder, isOfForm: boolean): FollowUp | null {
  if (kind !== "refused") return null;
  if (priceGuardResponse(reply)) return isOfForm ? null : atNewPrice(order, reply);
  return asksAboutDuplicate(reply, order.request) ? meantAgain(order, reply) : null;
}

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

/** For an order that was lost before it reached the server, and whose price has changed since. */
function atNewPrice({ request, summary }: TelecomOrder, reply: TelecomOrderReply): FollowUp | null {
  const newPrice = readNewPrice(reply, request.policyRevision);
  if (!newPrice) return null;
  const { expectedWalletAmount, policyRevision } = newPrice;
  const price = `${rialsText(expectedWalletAmount, 2)} بدل ${summary.price}`;
  return {
    title: "تغيّر سعر الطلب السابق",
    question: `${summary.what}: لم يُنفَّذ ولم يُخصم شيء.\nالسعر الآن ${price}. هل تنفذه؟`,
    yes: "تنفيذ بالسعر الجديد",
    request: { ...request, expectedWalletAmount, policyRevision },
  };
}

export const askFollowUp = ({ title, question, yes }: FollowUp): Promise<boolean> =>
  askInAlert(title, question, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: yes, style: "destructive", answer: true },
  ]);
