/*
 * Builds the display texts for suggestions from loosely typed records. Each formatter reads the
 * fields it knows, leaves out those that are missing or unusable, and joins the rest, so
 * incomplete records still give a readable line.
 */
import { writtenDay } from "../../../lib/dates";
import { formatMoney, rialsText } from "../../../lib/money";
import { firstText } from "../../../lib/text";
import type { Values } from "../../../lib/values";
import { isNetworkKey, NETWORK_NAMES } from "../../../services/telecom/operators";
import { parseNumericAmount } from "./packageCatalogIndex";
import { getTransactionAmount } from "./packageHistory";

/** The short texts under a suggested number and its packages, made from the fields that the record has. */

function dayText(timestamp: unknown): string {
  // A missing time, or the 0 that stands for none, becomes NaN and thus no text, instead of a day
  // in 1970.
  const date = new Date(Number(timestamp) || NaN);
  return Number.isNaN(date.getTime()) ? "" : writtenDay(date);
}

/**
 * Empty parts are dropped before joining, so no separator is left hanging.
 */
const joined = (...parts: string[]) => parts.filter(Boolean).join(" • ");

export function formatRecentOperationTitle(operation: object): string {
  const { serviceName, pkgName, service_name, name } = operation as Values;
  // The service comes before the customer's name, which is used only if no service is known.
  return firstText(serviceName, pkgName, service_name, name, "عملية سابقة");
}

export function formatRecentOperationSubtitle(operation: object): string {
  const { network, timestamp } = operation as Values;
  const amount = getTransactionAmount(operation as Values);
  const subtitle = joined(
    amount > 0 ? `${formatMoney(amount)} ريال` : "",
    isNetworkKey(network) ? NETWORK_NAMES[network] : "",
    dayText(timestamp),
  );
  return subtitle || "لا توجد تفاصيل إضافية";
}

export function formatPackageSuggestionMeta(item: object): string {
  const { basePrice, price, timestamp } = item as Values;
  // A base price that is missing or 0 gives way to the price. If neither is above 0, a general
  // label for the catalogue price is shown instead of an amount.
  const shownPrice = parseNumericAmount(basePrice) || parseNumericAmount(price);
  return joined(shownPrice > 0 ? rialsText(shownPrice, 2) : "سعر الكتالوج", dayText(timestamp));
}
