/*
 * Decides who may top up and which amounts are accepted, using the limits in the server's
 * catalogue. Typed text is normalised first and then checked both as text and as a number, so the
 * text that is returned is the one that was checked. The preset buttons are filtered by the same
 * minimum and maximum.
 */
import { plainAmount } from "../../../lib/typedAmount";
import type { UserInfo } from "../../../services/account/userInfo";
import type { FundingCatalog } from "./serverRecords";

export const AMOUNT_FORM = /^\d{1,10}(\.\d{1,3})?$/;
export const FUNDING_AMOUNT_LIMITS = { wholeDigits: 10, decimals: 3 };
const PRESETS = [1000, 5000, 10000];

/**
 * Spaces and letter case don't matter, so " North " passes; a missing user or region gives false.
 */
export function mirvaloAccountEligible(user: UserInfo | null): boolean {
  const region: unknown = user?.region;
  return typeof region === "string" && region.trim().toLowerCase() === "north";
}

/** The amount as the server expects it: a text with the typed digits. Throws the text to show. */
export function paymentInput(typed: string, catalog: FundingCatalog): string {
  const amount = plainAmount(typed);
  const { currency, minAmount, maxAmount, decimalPlaces } = catalog;
  const limitsMakeSense =
    currency === "YER" && minAmount > 0 && maxAmount >= minAmount && Number.isFinite(maxAmount);
  // Counts the digits after the point: "1200.5" gives 1 and "1200" gives 0.
  const decimals = amount.split(".")[1]?.length ?? 0;
  const fits =
    decimalPlaces !== null &&
    [0, 1, 2, 3].includes(decimalPlaces) &&
    decimals <= decimalPlaces &&
    AMOUNT_FORM.test(amount) &&
    Number(amount) >= minAmount &&
    Number(amount) <= maxAmount;
  if (!limitsMakeSense || !fits) throw new Error("أدخل مبلغًا ضمن الحدود الموضحة.");
  return amount;
}

/** The amounts to offer as buttons. */
export function fundingPresets(catalog: FundingCatalog | null): number[] {
  const minAmount = catalog?.minAmount ?? NaN;
  const maxAmount = catalog?.maxAmount ?? NaN;
  // Without a catalogue both limits are NaN, so the presets are offered unfiltered.
  if (!Number.isFinite(minAmount) || !Number.isFinite(maxAmount)) return PRESETS;
  return PRESETS.filter((amount) => amount >= minAmount && amount <= maxAmount);
}
