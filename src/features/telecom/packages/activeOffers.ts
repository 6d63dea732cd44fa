import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import type { Values } from "../../../lib/values";

/** Whether the line's current offer costs something, so that it can be bought again. */
export function isRenewableActiveOffer(offer: Values | null | undefined): boolean {
  return positiveNumber(offer?.amount) > 0 || positiveNumber(offer?.price_unite) > 0;
}

/** The date alone of an offer's date and time. */
export function formatOfferDate(value: unknown): string {
  const date = text(value);
  return /^(undefined|null)$/i.test(date) ? "" : (date.split(/[T ]/)[0] ?? "");
}
