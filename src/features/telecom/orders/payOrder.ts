import { payOnce } from "../../../frame/payOnce";
import { errorText } from "../../../lib/errors";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { absorbTelecomPolicyResponse } from "../../../services/telecom/policy";
import { debtorAtNewPrice, type Debtor } from "./credit/creditSale";
import { closeCreditSale } from "../../debts/openSales/openCreditSales";
import { endRefusedSale, finishOrderDebt, keepOrderDebt, keepResumedDebt } from "./credit/orderDebt";
import { askFollowUp, findFollowUp } from "./followUp";
import { summaryOf } from "./orderSummary";
import type { TelecomOrder, TelecomOutcome } from "./outcome";
import { telecomOrderState, type TelecomOrderReply } from "./reply";
import type { TelecomOrderRequest } from "./request";

interface TelecomPayment {
  scope: AccountScope;
  request: TelecomOrderRequest;
  /** Null unless the form sells on credit. */
  debtor?: Debtor | null;
  /** The open order that the agent wants to finish, or "new" if no open order is meant. */
  choice?: TelecomOrder | "new";
  isWanted: () => boolean;
  isSuccess?: (reply: TelecomOrderReply | null | undefined) => boolean;
  /** Also called after the sheet was closed. */
  show: (outcome: TelecomOutcome) => unknown;
}

/** Pays for a recharge or a package, from whichever sheet, and records the debt of a sale on credit. */
export const payTelecomOrder = (payment: TelecomPayment) => pay(payment, true);

/** `isFromForm`: false for an order that replaces a resumed one, which the form may not show. */
async function pay(payment: TelecomPayment, isFromForm: boolean): Promise<void> {
  const { scope, request, debtor, isWanted, show } = payment;
  let goOn = async (): Promise<void> => undefined;

  await payOnce<TelecomOrderRequest>({
    scope,
    request,
    isWanted,
    choice: payment.choice,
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
      } catch (error) {
        return { success: false, retryable: true, error: errorText(error, "") };
      }
      return send(order);
    },
    stateOf: (reply, _isResumed, order) => telecomOrderState(reply, order.request, payment.isSuccess),
    async show(outcome) {
      if (outcome.kind === "unsent") {
        await show(outcome);
        return isWanted();
      }
      const debt = await finishOrderDebt(scope, outcome).catch(() => null);
      const isOfForm = isFromForm && !outcome.isResumed;
      const followUp = findFollowUp(outcome, isOfForm);
      if (!followUp) {
        await show({ ...outcome, isOfForm, debt });
      } else if (isWanted() && (await askFollowUp(followUp))) {
        const next = {
          ...payment,
          request: followUp.request,
          debtor: debt && debtorAtNewPrice(debt, outcome.order.request, followUp.request),
          // After a resumed order, other open ones may be about the same sale.
          choice: outcome.isResumed ? undefined : ("new" as const),
        };
        goOn = () => pay(next, isOfForm);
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
