/*
 * Turns an assistant result into the Arabic texts of its review: the tabs, the rows of withheld
 * edits, the status and the notes. The functions keep no state and read the result anew on each
 * call. correctionsText and withheldEdits are the shared sources, so the tabs, the status and the
 * notes agree on what there is to show. An empty string means that there is nothing to say.
 */
import { toNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { asList, asRecord, isRecord, type Values } from "../../../../lib/values";
import { type AssistantResult, textOf } from "../../engine";

/** The texts of a paid result's review. */

export type ReviewTabKey = "after" | "before" | "changes" | "rejected" | "style" | "negative";

export interface ReviewTab {
  key: ReviewTabKey;
  title: string;
  heading: string;
  value: string;
}

export interface WithheldEdit {
  /** "manual:" and the index among the withheld edits. */
  id: string;
  title: string;
  reason: string;
}

/**
 * Ids therefore end at manual:19. An edit offered from beyond this limit would have no row in
 * which to pick it.
 */
const MAX_WITHHELD = 20;
const MAX_DETAILS = 8;

/**
 * The keys are the codes of withheld edits. withheldEdits uses a general text for a code that
 * isn't listed.
 */
const REASONS: Readonly<Record<string, string>> = {
  invalid_format: "صيغة التصحيح غير صالحة",
  invalid_anchor: "موضع الكلمة لا يطابق النص الأصلي",
  invalid_kind: "نوع التصحيح غير مدعوم",
  invalid_replacement: "البديل غير صالح للاعتماد",
  conflicting_readings: "أعاد النموذج قراءات مختلفة للموضع نفسه",
  unsafe_edit: "لم يجتز التصحيح قواعد سلامة النص",
  length_limit: "تجاوز التعديل الحد المسموح لطول النتيجة",
  not_applied: "تعذّر اعتماد التصحيح بعد التحقق",
};

const NO_CHANGES = "اكتملت المراجعة دون تصحيحات مؤكدة.";

const lineName = (lineId: unknown) => `السطر ${Number(lineId) + 1}`;

/**
 * The lyrics and the original get a tab even if they are empty; the others need content. With
 * preserveStyle both style texts count as empty, so their tabs are left out as well.
 */
export function reviewTabs(result: AssistantResult, preserveStyle: boolean): ReviewTab[] {
  const corrections = correctionsText(result);
  const withheld = withheldEdits(result);
  const style = preserveStyle ? "" : textOf(result.stylePrompt);
  const negative = preserveStyle ? "" : textOf(result.negativeTags);
  const tabs: (ReviewTab | false)[] = [
    { key: "after", title: "الكلمات", heading: "الكلمات", value: textOf(result.lyrics) },
    { key: "before", title: "الأصل", heading: "الكلمات الأصلية", value: textOf(result.originalLyrics) },
    corrections !== "" && {
      key: "changes",
      title: "التعديلات",
      heading: "التعديلات",
      value: corrections,
    },
    withheld.length > 0 && {
      key: "rejected",
      title: "المستبعدة",
      heading: "التصحيحات المستبعدة",
      value: withheld.map(({ title, reason }) => `${title}\nالسبب: ${reason}`).join("\n\n"),
    },
    style !== "" && { key: "style", title: "النمط", heading: "النمط", value: style },
    negative !== "" && { key: "negative", title: "الاستبعادات", heading: "الاستبعادات", value: negative },
  ];
  return tabs.filter((tab) => tab !== false);
}

/**
 * Entries that change nothing are skipped. If there are no others, the text is empty, which hides
 * the tab and lets reviewStatus report a review without corrections.
 */
function correctionsText({ corrections }: AssistantResult): string {
  return asList(corrections)
    .filter(isRecord)
    .filter(({ original, replacement }) => original !== replacement)
    .map(
      ({ lineId, original, replacement }) =>
        `${lineName(lineId)}: ${textOf(original)} ← ${textOf(replacement)}`,
    )
    .join("\n");
}

/** The edits that the assistant suggested but didn't apply. */
export function withheldEdits({ languageReview }: AssistantResult): WithheldEdit[] {
  // Entries are neither filtered nor sorted before they are numbered, because the index becomes
  // the id that is matched with the offered edits. Dropping a malformed entry here would shift the
  // ids after it to other edits.
  return asList(asRecord(languageReview).rejectedEdits)
    .slice(0, MAX_WITHHELD)
    .map((entry, index) => {
      const edit = asRecord(entry);
      return {
        id: `manual:${index}`,
        title: `${placeOf(edit)}: ${wordsOf(edit)}`,
        reason: REASONS[textOf(edit.code)] ?? "لم يُقبل التصحيح",
      };
    });
}

const placeOf = ({ lineId }: Values) =>
  Number.isInteger(lineId) && Number(lineId) >= 0 ? lineName(lineId) : "موضع غير محدد";

function wordsOf({ original, replacement }: Values): string {
  if (!text(original)) return "تصحيح غير مكتمل";
  return text(replacement) ? `${textOf(original)} ← ${textOf(replacement)}` : textOf(original);
}

/**
 * The stated total can exceed the number of listed edits. A count of 0 in the review is kept; the
 * fallback is used only if that count is null or undefined.
 */
const withheldCount = ({ languageReview, withheldEditCount }: AssistantResult): number =>
  toNumber(asRecord(languageReview).rejectedEditCount ?? withheldEditCount);

/** The outcome of the review; empty if the result doesn't have one. */
export function reviewStatus(result: AssistantResult): string {
  const { status, budgetLimited } = asRecord(result.languageReview);
  // If there are corrections, the status stays empty.
  if (status === "reviewed" || status === "unconfirmed") return correctionsText(result) ? "" : NO_CHANGES;
  if (status !== "partial") return "";
  // A count of 0 leads to the wording without a number.
  const count = withheldCount(result);
  return [
    "اكتملت المراجعة مع ",
    count ? `${count} تعديل لم يُطبق. ` : "تعديلات لم تُطبق. ",
    budgetLimited ? "وصلت النتيجة إلى حد الطول. " : "",
    "راجع النسخة المحسّنة والتعديلات قبل الاعتماد.",
  ].join("");
}

export function reviewDetails({ warnings, changes }: AssistantResult): string[] {
  // Empty texts are dropped before the cut, so they don't use up places. Warnings come first: of 6
  // warnings and 5 changes, all the warnings and 2 changes remain.
  return [...asList(warnings), ...asList(changes)].map(textOf).filter(Boolean).slice(0, MAX_DETAILS);
}

/** Shown below the withheld edits if there are more than can be listed. */
export function truncationNote(result: AssistantResult): string {
  // The flag alone decides; the two numbers aren't compared.
  if (asRecord(result.languageReview).rejectionsTruncated !== true) return "";
  const listed = withheldEdits(result).length;
  return `عُرضت أول ${listed} حالة من أصل ${withheldCount(result)} تعديلات مستبعدة.`;
}

export function missingDetailsNote(result: AssistantResult): string {
  // The case in which a partial review states a count but lists no entries, so that there is no
  // tab for them.
  const isMissing =
    asRecord(result.languageReview).status === "partial" &&
    withheldCount(result) > 0 &&
    withheldEdits(result).length === 0;
  return isMissing ? "تفاصيل التعديلات المستبعدة غير متاحة في هذه النتيجة." : "";
}
