/*
 * Lets the agent pick a Yemen 4G package by size and offers it as a sale for the quick recharge.
 * The typed size and the chosen id are the only state; packages, matches and selection are worked
 * out from the catalogue on each render. prepareOrder turns the selection into an order or throws
 * the reason that the agent should see.
 */
import { useState } from "react";
import type { useTelecomCatalog } from "../useTelecomCatalog";
import { yemen4gOrder, type QuickOrder } from "./quickOrder";
import { createQuickRechargeUserError, parsePositiveNumber } from "./quickRechargeRules";
import type { QuickSale } from "./quickSale";
import {
  findYemen4gPackagesBySize,
  getYemen4gPackageIdentity,
  normalizeYemen4gCatalog,
} from "./yemen4gPackages";

const NO_PACKAGES = "لا توجد باقات يمن فورجي متاحة حاليًا.";

/** A Yemen 4G package of the chosen size; the cheapest until the agent chooses another. */
export function useYemen4gSale(
  phone: string,
  { source, isLoading, error, load }: ReturnType<typeof useTelecomCatalog>,
) {
  const [sizeText, setSizeText] = useState("");
  const [chosenId, setChosenId] = useState("");
  const packages = normalizeYemen4gCatalog(source);
  const size = parsePositiveNumber(sizeText);
  const ofSize = findYemen4gPackagesBySize(packages, size);
  // The id survives a change of size. If it is not among the packages of the new size, the first
  // match is taken, which is the cheapest as the list is sorted by price.
  const selected = ofSize.find((pkg) => getYemen4gPackageIdentity(pkg) === chosenId) ?? ofSize[0];

  async function prepareOrder(): Promise<QuickOrder> {
    // Checked first, because without a size no package matches and the later message would wrongly
    // blame the catalogue.
    if (!size) throw createQuickRechargeUserError("اختر حجم الباقة أولًا.");
    if (isLoading) throw createQuickRechargeUserError("جاري تحميل الباقات.");
    if (!selected) {
      // Tells a size without packages from a catalogue without any. A loading error takes
      // precedence over both.
      const missing = packages.length ? "الباقة غير متاحة حاليًا." : NO_PACKAGES;
      throw createQuickRechargeUserError(error || missing);
    }
    return yemen4gOrder({ network: "yemen4g", phone }, selected);
  }

  const sale: QuickSale = {
    executeLabel: "تنفيذ الباقة",
    priceRevision: selected?.policyRevision ?? 0,
    isReady: Boolean(selected),
    prepareOrder,
    takeNewPrice: async () => {
      await load(true);
      return "تغير مبلغ الباقة وتم تحديث البيانات. راجع المبلغ ثم نفذ مرة أخرى.";
    },
    // Without a size nothing is selected, so the sale is not ready until a size is chosen again.
    clearChoice: () => {
      setSizeText("");
      setChosenId("");
    },
    successText: "تم تنفيذ الباقة بنجاح.",
    failureText: "تعذر تنفيذ الباقة.",
  };
  return {
    ...sale,
    packages,
    problem: error || (isLoading || packages.length ? "" : NO_PACKAGES),
    sizeText,
    chooseSize: setSizeText,
    selectedId: selected ? getYemen4gPackageIdentity(selected) : "",
    choosePackage: setChosenId,
  };
}
