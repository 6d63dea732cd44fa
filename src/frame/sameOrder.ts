import { unifySpelling } from "../lib/text";
import type { OrderSummary } from "../services/openOrders";
import type { OrderDescription } from "../services/orderDescription";

/**
 * Whether the agent may mean the same order, so that the app should ask. Choices aren't compared, as the form loses some of
 * them in a restart. Neither is the price: it may have changed, or the account's other phone has placed the order.
 */
export function looksSame(one: OrderSummary, other: OrderSummary): boolean {
  if (one.forWhom !== other.forWhom) return false;
  // An earlier version stored only the name.
  if (!one.description || !other.description) return plainName(one.what) === plainName(other.what);
  return hasSameWords(one.description, other.description) && hasSameFiles(one.description, other.description);
}

/**
 * For decisions about which the app doesn't ask the agent: choices must be equal, too. An earlier version's name of an order
 * isn't enough, as two customers' songs often have the same.
 */
export const isSameOrder = (one: OrderSummary, other: OrderSummary): boolean =>
  looksSame(one, other) &&
  (one.description && other.description
    ? isSameWork(one.description, other.description)
    : one.description === other.description);

/** Whether everything that the agent sees of two orders is the same. */
export const isSameWork = (one: OrderDescription, other: OrderDescription): boolean =>
  hasSameWords(one, other) &&
  areEqual(one.choices, other.choices) &&
  areEqual(identitiesOf(one), identitiesOf(other));

/** Typed again, the same words often have other marks, or "ا" in place of "إ". */
export function plainWords(typed: string): string {
  const words = unifySpelling(typed.normalize("NFD"))
    .toLowerCase()
    .replace(/\p{M}/gu, "")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();
  // A description may consist of emoji.
  return words || typed.trim();
}

/** Typed words stand in "«»". Everything else is compared exactly: $1.125 isn't $1,125. */
const plainName = (what: string): string =>
  what.replace(/«(.*)»/su, (_, typed: string) => `«${plainWords(typed)}»`);

const hasSameWords = (one: OrderDescription, other: OrderDescription) =>
  areEqual(one.words.map(plainWords), other.words.map(plainWords));

/** In any order, as the phone's gallery may return picked photos in another one. */
export const hasSameFiles = (one: OrderDescription, other: OrderDescription) =>
  areEqual(identitiesOf(one).sort(), identitiesOf(other).sort());

const identitiesOf = ({ files }: OrderDescription) => files.map(({ identity }) => identity);

const areEqual = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((value, index) => value === other[index]);
