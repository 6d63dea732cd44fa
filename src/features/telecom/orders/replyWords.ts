import { text } from "../../../lib/text";
import { firstPresent } from "../../../lib/values";

/** The words and codes that the server uses for the outcome of a telecom order. */

export const RESULT_CODE = { done: 1, pending: 2, duplicateWarning: 88 } as const;

const PENDING_STATES = ["pending", "processing", "reserved", "executing", "needs_owner_review"];

// "تم" inside a longer word or after a negation, as in "لم يتم التسديد" (not paid), reports no success.
const WORD_START = "(?:^|[^\\u0620-\\u065F\\u066E-\\u06D3])";
const NEGATION = "(?:لم|لن|لا|ما|ليس|ليست|غير)\\s+";
const SUCCESS = "تم\\s*(?:التسديد|التنفيذ|التفعيل|التجديد)|نجحت\\s*العملية|العملية\\s*ناجحة";
const SUCCESS_WORDING = new RegExp(`${WORD_START}(${NEGATION})?(?:${SUCCESS})`, "g");

export function hasSuccessWording(message: unknown): boolean {
  return [...text(message).matchAll(SUCCESS_WORDING)].some(([, negation]) => !negation);
}

/** The first code that is present, also if it is 0; NaN if there is none. */
export function resultCode(...codes: unknown[]): number {
  return Number(firstPresent(...codes));
}

/** The first state that is a word, in lower case; `status` can also hold the number of an HTTP status. */
export function stateWord(...states: unknown[]): string {
  return text(states.find((state) => Number.isNaN(Number(state ?? 0)))).toLowerCase();
}

export function isPendingState(state: string): boolean {
  return PENDING_STATES.includes(state);
}
