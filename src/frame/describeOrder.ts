import { shortTime } from "../lib/dates";
import { bidiName, groupedPhone, unbroken } from "../lib/display";
import { singleSpaced } from "../lib/text";
import type { OpenOrder, OrderSummary } from "../services/openOrders";
import type { OrderDescription } from "../services/orderDescription";
import { detectNetworkFromPhone } from "../services/telecom/operators";
import { hasSameFiles, plainWords } from "./sameOrder";

/** One line of Arabic text that tells the agent which order is meant. */
export const describeOrder = ({ summary, sentAt }: Pick<OpenOrder, "summary" | "sentAt">): string =>
  `${describeSummary(summary)} (${shortTime(sentAt)})`;

/** Groups a customer's number as its field does. Only here: the stored `forWhom` is compared with the next order's. */
const recipientText = (forWhom: string): string =>
  /^\d{9}$/.test(forWhom) && detectNetworkFromPhone(forWhom) ? unbroken(groupedPhone(forWhom)) : forWhom;

export function describeSummary({ what, price, forWhom }: OrderSummary): string {
  const parts = [what, forWhom && `إلى ${bidiName(recipientText(forWhom))}`, price && `مقابل ${price}`];
  return parts.filter(Boolean).join(" ");
}

/** About one line on a phone. Names that begin alike for so long look the same at a glance. */
const BEGINNING_CHARS = 30;
const MAX_DIFFERENT_WORDS = 5;

/**
 * For orders in one question: names that begin alike also get the words or choices in which they differ. The first of the
 * others is the one in the form. Photos are only compared with that one: among several orders, "another photo" tells nothing.
 */
export function toldApart(summary: OrderSummary, others: readonly OrderSummary[]): OrderSummary {
  const alike = others.filter((other) => beginAlike(other.what, summary.what));
  const differences = new Set(alike.flatMap((other) => differencesFrom(other, summary, other === others[0])));
  if (!differences.size) return summary;
  // Three or four long names must fit on the screen. A short one stays whole.
  const start = summary.what.replace(/^(?=.{45})(.{15,35})\s.*»$/su, "$1…»");
  const [first = "", ...rest] = differences;
  // One quotation is easier to read than two.
  const isContinued = start.endsWith("…»") && first.startsWith("…");
  const name = isContinued ? `${start.slice(0, -2)} ${first}»` : start;
  const details = isContinued ? rest : [first, ...rest];
  if (!details.length) return { ...summary, what: name };
  const listed = details.map((detail) => bidiName(detail.replace(/^…/, ""))).join("، ");
  return { ...summary, what: `${name} (${listed})` };
}

const beginAlike = (one: string, other: string): boolean =>
  plainWords(one).slice(0, BEGINNING_CHARS) === plainWords(other).slice(0, BEGINNING_CHARS);

/** What the agent sees of `summary`, but not of `other`. Choices and photos only matter if the words are the same. */
function differencesFrom(
  other: OrderSummary,
  { description }: OrderSummary,
  withPhotos: boolean,
): readonly string[] {
  if (!description || !other.description) return [];
  const { words, choices } = other.description;
  const differing = description.words.findIndex(
    (typed, index) => plainWords(typed) !== plainWords(words[index] ?? ""),
  );
  if (differing >= 0) return differentWords(description.words[differing] ?? "", words[differing] ?? "");
  const ownChoices = description.choices
    .filter((choice) => !choices.includes(choice))
    .flatMap((choice) => differentChoice(choice, choices));
  return withPhotos ? [...ownChoices, ...differentPhoto(description, other.description)] : ownChoices;
}

/** Styles, exclusions and wishes can be long texts. Without its first word, "بدون", an exclusion would read like a wish. */
function differentChoice(choice: string, others: readonly string[]): string[] {
  if (choice.length <= BEGINNING_CHARS) return [choice];
  const alike = others.find((other) => beginAlike(other, choice)) ?? "";
  return differentWords(choice, alike).map((words) => words.replace(/^…/, `${choice.split(/\s/)[0]} …`));
}

function differentPhoto(one: OrderDescription, other: OrderDescription): string[] {
  const hasPhoto = ({ files }: OrderDescription) => files.some(({ uri }) => uri);
  if (hasSameFiles(one, other)) return [];
  if (!hasPhoto(other)) return hasPhoto(one) ? ["مع صورة"] : [];
  // "بصورة أخرى" would also mean "in another way".
  return [hasPhoto(one) ? "لصورة غير التي اخترتها الآن" : "بلا صورة"];
}

/** Begins with "…" unless it is the beginning of the text. None if the text is only the beginning of the other one. */
function differentWords(typed: string, otherTyped: string): string[] {
  const words = wordsIn(typed);
  const others = wordsIn(otherTyped);
  const start = words.findIndex(({ plain }, index) => plain !== others[index]?.plain);
  const [first, last] = [words[start], words.slice(start, start + MAX_DIFFERENT_WORDS).at(-1)];
  if (!first || !last) return [];
  return [`${start ? "…" : ""}${singleSpaced(typed.slice(first.start, last.end))}`];
}

/** Without the marks between them, which can differ in the same text. */
const wordsIn = (typed: string) =>
  Array.from(typed.matchAll(/[\p{L}\p{M}\p{N}]+/gu), ({ 0: word, index }) => ({
    plain: plainWords(word),
    start: index,
    end: index + word.length,
  }));
