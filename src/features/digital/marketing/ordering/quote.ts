import { toNumber } from "../../../../lib/numbers";
import { digitsOnly, text } from "../../../../lib/text";
import { withoutGrouping } from "../../../../lib/typedAmount";
import type { ReplyEnvelope } from "../../../../services/replies";
import type { SmmService } from "../catalog";
import { formatSmmNumber } from "../formats";

/** A price for exactly these inputs. */
export interface SmmQuote {
  quoteId: string;
  /** As it was sent. */
  link: string;
  serviceName: string;
  quantity: number;
  amountYER: number;
}

/** Null if the reply has no price that could be confirmed. */
export function readQuote(reply: ReplyEnvelope, link: string): SmmQuote | null {
  const quoteId = text(reply.quoteId);
  const amountYER = toNumber(reply.amountYER);
  if (!quoteId || amountYER <= 0) return null;
  return {
    quoteId,
    link,
    serviceName: text(reply.serviceName),
    quantity: toNumber(reply.quantity),
    amountYER,
  };
}

/** The text of the quantity field after a change: Latin digits, without decimals. */
export const quantityFieldText = (entered: string): string =>
  digitsOnly(withoutGrouping(entered, false).split(/[.,]/)[0]);

/** The first reason why no price can be requested; null if there is none. */
export function findInputProblem({ min, max }: SmmService, link: string, quantity: string) {
  if (!link.trim()) return { title: "الرابط مطلوب", message: "أدخل رابط الحساب أو المنشور." };
  const units = toNumber(quantity);
  if (Number.isInteger(units) && units >= min && units <= max) return null;
  const range = `من ${formatSmmNumber(min)} إلى ${formatSmmNumber(max)}`;
  return { title: "الكمية غير صحيحة", message: `الكمية المسموحة ${range}.` };
}
