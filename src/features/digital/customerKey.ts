import { unifySpelling } from "../../lib/text";

/** Beyond these a phone number only tells the country. */
const TELLING_DIGITS = 9;

/**
 * What was typed for a customer (an id, a name, an e-mail address, a phone number) in one form, however it is written
 * the second time. Only for telling whether two orders are the same: it takes too much together rather than too little.
 */
export function customerKey(typed: string): string {
  const key = unifySpelling(typed.normalize("NFKD"))
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]/gu, "");
  return /^\d+$/.test(key) ? key.slice(-TELLING_DIGITS) : key;
}
