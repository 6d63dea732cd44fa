/*
 * Decides whether an order put together by `readOrder` can be sent with the choices made in the
 * form. The conditions stand in one list, each with its title and message, and the first that
 * holds is returned. Their order therefore decides what the agent reads when several hold at once.
 */
import { text } from "../../../lib/text";
import { isValidPhoneForNetwork, LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import { getCustomerKey } from "../../debts/model/customers";
import type { Debtor } from "./credit/creditSale";
import type { OrderInHand } from "./orderInHand";

export interface OrderProblem {
  title: string;
  message: string;
}

interface OrderChoices {
  isPaidFromSim: boolean;
  /** The workspace's switch, whether or not the order can go through the north. */
  isNorthMode: boolean;
  /** The customer who owes the sale; null if it isn't sold on credit. */
  debtor: Debtor | null;
}

/** The first reason why the order can't be sent. */
export function findOrderProblem(order: OrderInHand, choices: OrderChoices): OrderProblem | null {
  const { draft, phone, network, amounts, terms } = order;
  const { isPaidFromSim, debtor } = choices;
  // The rate, not the switch, tells whether the north is used. A switch that is on with a rate of
  // 0 is refused below, and so is a payment from the SIM while the rate is above 0.
  const isNorthActive = terms.northRate > 0;
  // Every condition is computed before the first is picked, so each must cope with values that an
  // earlier one rejects, such as a null network or debtor.
  const checks: [isProblem: boolean, title: string, message: string][] = [
    [!network, "راجع الرقم", "تعذر تحديد شبكة مدعومة."],
    [
      phone.length !== LOCAL_PHONE_LENGTH || !isValidPhoneForNetwork(phone, network),
      "راجع الرقم",
      "الرقم غير مكتمل أو لا يطابق الشبكة.",
    ],
    [!draft.name, "بيانات ناقصة", "اسم الخدمة غير متاح."],
    [draft.isRecharge && !text(draft.rechargeMode), "طريقة السداد", "اختر طريقة السداد أولًا."],
    [!draft.isRecharge && !draft.offerId, "بيانات ناقصة", "كود الباقة غير متاح."],
    [amounts.nominalAmount <= 0, "راجع المبلغ", "قيمة العملية غير صالحة."],
    [
      !isPaidFromSim && amounts.expectedWalletAmount <= 0,
      "تعذر التجهيز",
      "تعذر تجهيز مبلغ العملية الحالي. حدّث البيانات ثم أعد المحاولة.",
    ],
    [choices.isNorthMode && !isNorthActive, "تعذر التجهيز", "تعذر تجهيز هذه العملية حاليًا. أعد المحاولة."],
    [
      isPaidFromSim && (!order.isSimPaymentOffered || isNorthActive),
      "غير متاح",
      "التنفيذ من رصيد الشريحة متاح لباقات يمن موبايل الإقليمية فقط.",
    ],
    [debtor !== null && !getCustomerKey(debtor.customerName), "بيانات الآجل", "أدخل اسم العميل."],
    [debtor !== null && debtor.amount <= 0, "بيانات الآجل", "أدخل مبلغ دين صحيحًا."],
  ];
  const problem = checks.find(([isProblem]) => isProblem);
  return problem ? { title: problem[1], message: problem[2] } : null;
}
