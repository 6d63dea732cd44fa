/*
 * Leads from a pressed past package to the order sheet, with the price worked out from the current
 * catalogue and policy. The package is matched first, then a line of network "ym" is queried for a
 * loan, and the price is quoted last because the loan is part of it. Any step that fails ends the
 * run before the sheet opens. Waiting steps check again that the query is the latest and the agent
 * hasn't moved on.
 */
import { useState } from "react";
import { sleep } from "../../../lib/sleep";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import { captureAttention } from "../../../ui/attention";
import { loanPaidWithPackage } from "../line/lineLoan";
import { IDLE_QUERY, type TelecomQueryInfo } from "../line/queryInfo";
import { queryLine } from "../line/queryLine";
import { resolveCatalogPackageForHistory, type PackageCatalogIndex } from "../numbers/packageCatalogIndex";
import type { PackageHistoryItem } from "../numbers/packageHistory";
import { isComplete, phoneDataOf, type PhoneData } from "../numbers/phoneData";
import type { SetModalConfig } from "../orders/draft";
import { buildPackageDraft, quotePackageWalletAmount } from "../orders/packageDraft";

/** How long the line's card is visible before the sheet covers it. */
const CARD_READING_MS = 800;

/**
 * Shown both when the catalogue has no usable match and when no price can be quoted.
 */
const PACKAGE_GONE = "تعذر مطابقة هذه الباقة مع الكتالوج الحالي، لذلك لن نعرض سعرًا قديمًا أو غير صحيح.";

/**
 * The first non-empty value identifies the package: with an empty `historyKey` and the `offerId`
 * "A12", the key is the phone, a colon and A12.
 */
export function getQuickPackageKey(phone: string, item: Partial<PackageHistoryItem>): string {
  return `${phone}:${item.historyKey || item.offerId || item.name || "pkg"}`;
}

interface PackageShortcutOptions {
  queryInfo: TelecomQueryInfo;
  setQueryInfo: (queryInfo: TelecomQueryInfo) => void;
  /** Starts a line query. Only the latest one counts. */
  startQuery: () => () => boolean;
  packageCatalogIndex: PackageCatalogIndex;
  telecomPolicy: TelecomPolicy;
  northRate: number;
  setModalConfig: SetModalConfig;
  /** The sheet is about to open for this number. */
  onReady: (phoneData: PhoneData) => void;
}

/** Sells a package again that a number received before, at today's price. */
export function usePackageShortcut(options: PackageShortcutOptions) {
  const { queryInfo, setQueryInfo, startQuery, packageCatalogIndex, telecomPolicy, northRate } = options;
  const [busyKey, setBusyKey] = useState("");
  const [openPhone, setOpenPhone] = useState("");

  /** The queried line, or null if it can't be read or the agent has started something else. */
  async function readLine(phone: string): Promise<TelecomQueryInfo | null> {
    // Captured before the query, so that whatever the agent does during the wait counts.
    const isUserIdle = captureAttention();
    // An earlier successful answer for the same number is reused, without a query or a pause.
    if (queryInfo.state === "success" && queryInfo.phone === phone) return queryInfo;
    const isLatest = startQuery();
    const answer = await queryLine(phone, "ym");
    // A newer query owns the card, so an outdated answer must not overwrite it.
    if (!isLatest()) return null;
    setQueryInfo(answer);
    // The answer stays on the card even if the agent has moved on; only the alert and the sheet
    // are dropped.
    if (!isUserIdle()) return null;
    if (answer.state !== "success") {
      showAlert("تعذر الاستعلام", "لم نتمكن من فحص السلفة لهذا الرقم. أعد المحاولة قبل فتح التأكيد.");
      return null;
    }
    await sleep(CARD_READING_MS);
    // Checked once more, as both can change during the pause.
    return isLatest() && isUserIdle() ? answer : null;
  }

  async function openSuggestedPackageConfirm(
    entry: { phone: string },
    item: PackageHistoryItem,
  ): Promise<void> {
    const phoneData = phoneDataOf(entry.phone);
    const { phone, network } = phoneData;
    if (!isComplete(phoneData) || !item.offerId) {
      showAlert("تنبيه", "بيانات الباقة أو الرقم غير مكتملة.");
      return;
    }
    dismissKeyboard();
    const pkg = resolveCatalogPackageForHistory({ network, offerId: item.offerId }, packageCatalogIndex);
    // A base price of zero or less is treated like a missing package, before any query is made.
    if (!pkg || pkg.basePrice <= 0) {
      showAlert("الباقة غير متاحة", PACKAGE_GONE);
      return;
    }

    const key = getQuickPackageKey(phone, item);
    setBusyKey(key);
    // Other networks skip the query and go on with the idle record.
    const line = network === "ym" ? await readLine(phone) : IDLE_QUERY;
    // Clears only its own mark: if another package was pressed during the wait, that one stays
    // busy.
    setBusyKey((busy) => (busy === key ? "" : busy));
    if (!line) return;

    const { accountType, data: lineData } = line;
    const loan = loanPaidWithPackage({ network, accountType, lineData });
    const price = quotePackageWalletAmount(pkg, loan, { network, policy: telecomPolicy, northRate });
    if (!price) {
      showAlert("الباقة غير متاحة", PACKAGE_GONE);
      return;
    }
    setOpenPhone("");
    options.onReady(phoneData);
    options.setModalConfig({
      visible: true,
      phoneData,
      accountType,
      pkg: buildPackageDraft(pkg, price, loan, item.actionType),
    });
  }

  return {
    busyKey,
    /** The one number whose packages are shown, or empty. */
    openPhone,
    // A second press on the same number closes its packages. Either way the busy mark is removed.
    togglePackages: (phone: string) => {
      setOpenPhone((open) => (open === phone ? "" : phone));
      setBusyKey("");
    },
    openSuggestedPackageConfirm,
  };
}

export type PackageShortcut = ReturnType<typeof usePackageShortcut>;
