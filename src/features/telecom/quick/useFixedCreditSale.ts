/*
 * Offers the fixed credit packages of one network and region as a sale that the quick recharge can
 * execute. Each render lists the categories from the catalogue and looks up the chosen id among
 * them, so the selection follows every reload. The sale object carries prepareOrder, which checks
 * the selection and builds the order, and takeNewPrice, which reloads after a price refusal.
 */
import { useState } from "react";
import { toNumber } from "../../../lib/numbers";
import type { Region } from "../../../lib/regions";
import type { NetworkKey } from "../../../services/telecom/operators";
import type { useTelecomCatalog } from "../useTelecomCatalog";
import { getFixedCreditPackageIdentity, listFixedCreditPackages } from "./fixedCredit";
import { creditOrder, type QuickOrder } from "./quickOrder";
import { createQuickRechargeUserError } from "./quickRechargeRules";
import type { QuickSale } from "./quickSale";

/** One of the operator's fixed amounts; the smallest until the agent chooses another. */
export function useFixedCreditSale(
  phone: string,
  network: NetworkKey | "",
  region: Region,
  { catalog, isLoading, error, load }: ReturnType<typeof useTelecomCatalog>,
) {
  const [chosenId, setChosenId] = useState("");
  const categories = listFixedCreditPackages(catalog, network, region);
  // An id that is not in the current list falls back to the first category. With an empty list
  // this is undefined, which makes the sale not ready.
  const selected =
    categories.find((category) => getFixedCreditPackageIdentity(category) === chosenId) ?? categories[0];
  // A choice for one operator must not come back with a later number.
  const selectedId = getFixedCreditPackageIdentity(selected);
  // Setting state during render makes React run the hook again at once. That pass finds the
  // category by its stored id, so the two ids agree and the loop ends.
  if (selectedId !== chosenId) setChosenId(selectedId);

  async function prepareOrder(): Promise<QuickOrder> {
    if (isLoading) throw createQuickRechargeUserError("جاري تحميل فئات السداد.");
    if (!network || !selected) {
      throw createQuickRechargeUserError(error || "لا توجد فئة سداد متاحة لهذا الرقم حاليًا.");
    }
    // The reload cannot help this call, as selected still comes from the render that created the
    // function. So it throws even after a successful load, and the next press works with the new
    // catalogue.
    if (toNumber(selected.policyRevision) <= 0) {
      await load(true);
      throw createQuickRechargeUserError(
        "بيانات فئة السداد غير مكتملة. تم تحديث الكتالوج؛ اختر الفئة ثم أعد التنفيذ.",
      );
    }
    return creditOrder({ network, phone }, selected);
  }

  const sale: QuickSale = {
    executeLabel: "تنفيذ الفئة",
    priceRevision: toNumber(selected?.policyRevision),
    isReady: Boolean(selected),
    prepareOrder,
    takeNewPrice: async () => {
      await load(true);
      return "تغير مبلغ فئة السداد وتم تحديث البيانات. راجع الفئة ثم نفذ مرة أخرى.";
    },
    clearChoice: () => setChosenId(""),
    // Otherwise the price of the smallest category would be shown beside the result.
    staysAfterSale: true,
    successText: "تم تنفيذ فئة السداد بنجاح.",
    failureText: "تعذر تنفيذ فئة السداد.",
  };
  return { ...sale, categories, selected, choose: setChosenId };
}
