import { serverTime, shortTime } from "../../../../lib/dates";
import { isUnplaced } from "../../shared/library/placement";
import { isUnderWay, type AiImageOrderRecord, type AiImageResultRecord } from "../orders/imageRecords";

/** An order with its pictures, or pictures whose order the phone doesn't know. */
export interface LibraryRow {
  orderId: string;
  /** Null if only the pictures are known. */
  order: AiImageOrderRecord | null;
  images: AiImageResultRecord[];
  isRunning: boolean;
}

/** Orders come first. Pictures without an order are grouped at the place of their first one. */
export function libraryRows(
  orders: readonly AiImageOrderRecord[],
  images: readonly AiImageResultRecord[],
  sentIds: readonly string[],
): LibraryRow[] {
  const rows = new Map<string, LibraryRow>();
  for (const order of orders) {
    const { orderId } = order;
    rows.set(orderId, { orderId, order, images: [], isRunning: isUnderWay(order, sentIds) });
  }
  for (const image of images) {
    const orderId = image.orderId || image.id;
    const row = rows.get(orderId) ?? { orderId, order: null, images: [], isRunning: false };
    row.images.push(image);
    rows.set(orderId, row);
  }
  return [...rows.values()];
}

/** The server doesn't return the prompt, so an order of another phone is named by its time. */
export function titleOfRow(row: LibraryRow): string {
  if (row.isRunning) return "جاري التوليد";
  const known = [row.order, ...row.images].filter((record) => record !== null);
  const title = known.map((record) => record.title).find(Boolean);
  const moment = serverTime(known.map(({ createdAt }) => createdAt).find(Boolean));
  return title || (moment ? `صورة ${shortTime(moment)}` : "صورة جديدة");
}

/** The order's result and price; empty while it is running. */
export function stateOfRow({ order, images, isRunning }: LibraryRow): string {
  if (isRunning) return "";
  if (order?.pending) return "لم تتأكد النتيجة";
  if (order && isUnplaced(order)) return "لم يُنفذ · لم يُخصم شيء";
  const unfinished = order?.status?.toLowerCase() === "refunded" ? "لم تكتمل · أُعيد المبلغ" : "لم تكتمل";
  const priceText = order ? order.priceText : images.at(-1)?.priceText;
  return [images.length ? "جاهزة" : unfinished, priceText].filter(Boolean).join(" · ");
}
