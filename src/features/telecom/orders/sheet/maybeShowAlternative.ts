import { formatMoney } from "../../../../lib/money";
import { showAlert } from "../../../../platform/alert";
import {
  alternativeDraft,
  buildAlternativePreview,
  getPackageAlternativeFromResponse,
  type TelecomPackageAlternative,
} from "../alternative";
import type { ModalConfig, OrderPhone } from "../draft";
import { getResponseMessage } from "../messages";
import type { OrderInHand } from "../orderInHand";
import type { SentOrder } from "../outcome";

/** The alternative as the sheet's next order, on the terms of the refused one; null if it can't be sold. */
function alternativeOrder(
  { draft, phone, terms }: OrderInHand,
  alternative: TelecomPackageAlternative,
  phoneData: OrderPhone,
): ModalConfig | null {
  const preview = buildAlternativePreview(alternative, draft, terms);
  if (!preview) return null;
  const number = alternative.phone || phone;
  return {
    visible: true,
    pkg: alternativeDraft(alternative, preview),
    accountType: terms.accountType,
    phoneData: { ...phoneData, phone: number, target_num: number, number, network: alternative.network },
  };
}

/**
 * Shows the package that the server proposes instead of the refused one in the form. Returns false if there is none, or if
 * another package was refused.
 */
export function maybeShowAlternative(
  { reply, order: { request } }: SentOrder,
  order: OrderInHand,
  phoneData: OrderPhone,
  open: (config: ModalConfig) => void,
): boolean {
  if (order.draft.isRecharge || order.draft.offerId !== request.offerId) return false;
  const alternative = getPackageAlternativeFromResponse(reply, order.network, order.phone);
  if (!alternative) return false;

  const config = alternativeOrder(order, alternative, phoneData);
  const price = config?.pkg?.expectedWalletAmount ?? 0;
  const lines = [getResponseMessage(reply), "", "البديل المناسب:", alternative.name];
  if (price > 0) lines.push(`المبلغ المتوقع: ${formatMoney(price)} ريال`);
  showAlert("الباقة غير مناسبة", lines.join("\n"), [
    { text: "إلغاء", style: "cancel" },
    { text: "مراجعة البديل", onPress: () => config && open(config) },
  ]);
  return true;
}
