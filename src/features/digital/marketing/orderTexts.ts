/*
 * Turns the raw fields of an order into the texts that are shown: the page, the status, four
 * figures and the notes. Nothing is stored or requested here. The figures come from the progress
 * worked out in the order module, so a missing delivered count is filled in from the remaining
 * one.
 */
import { text } from "../../../lib/text";
import type { SVIconName } from "../../../ui";
import { formatSmmNumber } from "./formats";
import { getSmmProgress, type SmmOrder } from "./order";
import { getSmmStatusMeta } from "./status";

/** The customer's page or post without "https://www."; empty if the order has no link. */
export const pageText = ({ link }: Pick<SmmOrder, "link">): string =>
  text(link).replace(/^https?:\/\/(www\.)?/i, "");

/**
 * The server's wording wins; the app's own label for the status is used if that is missing or
 * empty.
 */
export const statusLabel = (order: SmmOrder): string =>
  text(order.statusLabel) || getSmmStatusMeta(order.status).label;

/** The figures of an order; "—" if unknown. */
export function orderFigures(order: SmmOrder): { label: string; value: string }[] {
  const { quantity, remains, delivered } = getSmmProgress(order);
  // Zero is a known figure and is shown as a number. With a quantity of 1000, 300 remaining and no
  // delivered count, the last figure is 700.
  const figure = (value: unknown) => (value === null || value === undefined ? "—" : formatSmmNumber(value));
  return [
    { label: "الكمية", value: figure(quantity) },
    { label: "بدأ من", value: figure(order.startCount) },
    { label: "المتبقي", value: figure(remains) },
    { label: "المنجز", value: figure(delivered) },
  ];
}

/** Notes about what the provider no longer supports and about a refund under review. */
export function orderNotes(order: SmmOrder): { text: string; icon: SVIconName }[] {
  // The flags are compared with exactly true and exactly false, so a field that the server left
  // out doesn't raise a note.
  const notes: [isShown: boolean, text: string, icon: SVIconName][] = [
    [
      order.supportsCancelAtPurchase === true && order.providerSupportsCancelNow === false,
      "كان الإيقاف مدعومًا وقت الشراء، لكن المزود لا يتيحه حاليًا.",
      "alert-circle",
    ],
    [
      order.supportsRefillAtPurchase === true && order.providerSupportsRefillNow === false,
      "كانت إعادة التعبئة مدعومة وقت الشراء، لكن المزود لا يتيحها حاليًا.",
      "alert-circle",
    ],
    [
      text(order.providerStatus).includes("settlement_review"),
      "الحالة المالية قيد المراجعة. لن ينفذ النظام استرجاعًا أعمى من دون بيانات المنفذ والمتبقي.",
      "shield",
    ],
  ];
  return notes.filter(([isShown]) => isShown).map(([, note, icon]) => ({ text: note, icon }));
}
