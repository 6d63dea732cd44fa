import type { AiImageOrderRecord, AiImageResultRecord } from "../orders/imageRecords";

/** An order with its pictures, or pictures whose order the phone doesn't know. */
export interface LibraryRow {
  orderId: string;
  /** Null where only the pictures are known. */
  order: AiImageOrderRecord | null;
  images: AiImageResultRecord[];
}

/** The orders first; pictures without one stand together where their first one stands. */
export function libraryRows(
  orders: readonly AiImageOrderRecord[],
  images: readonly AiImageResultRecord[],
): LibraryRow[] {
  const rows = new Map<string, LibraryRow>();
  for (const order of orders) rows.set(order.orderId, { orderId: order.orderId, order, images: [] });
  for (const image of images) {
    const orderId = image.orderId || image.id;
    const row = rows.get(orderId) ?? { orderId, order: null, images: [] };
    row.images.push(image);
    rows.set(orderId, row);
  }
  return [...rows.values()];
}

export function titleOfRow({ order, images }: LibraryRow): string {
  // Before the server has told of it, nobody knows whether it runs.
  if (order?.pending && order.checkedAt) return "جاري التوليد";
  return order?.title || images.at(-1)?.title || "صورة جديدة";
}

/** How an order ended and what it cost; empty while it is known to run. */
export function stateOfRow({ order, images }: LibraryRow): string {
  if (order?.pending) return order.checkedAt ? "" : "لم تتأكد النتيجة";
  const unfinished = order?.status === "refunded" ? "لم تكتمل · أُعيد المبلغ" : "لم تكتمل";
  const priceText = order ? order.priceText : images.at(-1)?.priceText;
  return [images.length ? "جاهزة" : unfinished, priceText].filter(Boolean).join(" · ");
}
