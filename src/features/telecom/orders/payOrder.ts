import { payOnce } from "../../../frame/payOnce";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { absorbTelecomPolicyResponse } from "../../../services/telecom/policy";
import { closeCreditSale } from "../../debts/openSales/openCreditSales";
import type { Debtor } from "./credit/creditSale";
import { endRefusedSale, finishOrderDebt, keepOrderDebt, keepResumedDebt } from "./credit/orderDebt";
import { askFollowUp, findFollowUp } from "./followUp";
import { summaryOf } from "./orderSummary";
import type { TelecomOrder, TelecomOutcome } from "./outcome";
import { telecomOrderState } from "./reply";
import type { TelecomOrderRequest } from "./request";

interface TelecomPayment {
  scope: AccountScope;
  request: TelecomOrderRequest;
  /** Null unless the form sells on credit. */
  debtor?: Debtor | null;
  /** The open order that the agent wants to finish, or "new" if no open order is meant. */
  choice?: TelecomOrder | "new";
  isWanted: () => boolean;
  /** Also called after the sheet was closed. */
  show: (outcome: TelecomOutcome) => unknown;
}

/** Its first request may have been paid, so this doesn't say that nothing was. */
const RESUMED_DEBT_NOT_STORED =
  "لم يُرسل الطلب السابق مرة أخرى، لأنه تعذر حفظ دين العميل على الهاتف. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها.";

/** Pays for a recharge or a package, from whichever sheet, and records the debt of a sale on credit. */
export async function payTelecomOrder(payment: TelecomPayment): Promise<void> {
  const { scope, request, debtor, choice, isWanted, show } = payment;
  let goOn = async (): Promise<void> => undefined;

  await payOnce<TelecomOrderRequest>({
    scope,
    request,
    isWanted,
    // If the server has refused to repeat the order, the agent may want a new one instead.
    choice: choice !== "new" && choice?.isRepeatRefused ? undefined : choice,
    service: "telecom",
    subject: request.phone,
    target: request.phone,
    summary: summaryOf(request),
    prepare: async (order) => {
      if (debtor) await keepOrderDebt(scope, order, debtor);
    },
    undoPrepare: ({ id }) => closeCreditSale(scope, id),
    async send(order, isResumed) {
      try {
        if (debtor && isResumed) await keepResumedDebt(scope, order, debtor, request);
      } catch {
        return { success: false, retryable: true, error: RESUMED_DEBT_NOT_STORED };
      }
      return send(order);
    },
    stateOf: (reply, order) => telecomOrderState(reply, order.request),
    async show(outcome) {
      if (outcome.kind === "unsent") {
        await show(outcome);
        return isWanted();
      }
      const debt = await finishOrderDebt(scope, outcome).catch(() => null);
      const followUp = findFollowUp(outcome);
      if (!followUp) {
        await show({ ...outcome, debt });
      } else if (isWanted() && (await askFollowUp(followUp))) {
        goOn = () => payTelecomOrder({ ...payment, request: followUp.request, choice: "new" });
      }
      if (outcome.kind === "refused") await endRefusedSale(scope, outcome.order.id, isWanted());
      return isWanted();
    },
  });
  if (isWanted()) await goOn();
}

async function send({ id, request }: TelecomOrder): Promise<ReplyEnvelope> {
  const order = { ...request, client_trx_id: id };
  if (!request.offerId) return API.telecomRecharge(order);
  const reply = await API.telecomPackage(order);
  // `telecomRecharge` reads the policy in its replies itself.
  await absorbTelecomPolicyResponse(reply, order).catch(() => undefined);
  return reply;
}
