import type { OpenOrder } from "../../../../services/openOrders";
import type { PaidServiceName } from "../../../../services/paidServices";
import type { AiResultRecord } from "../../shared/library/aiResultRepository";
import type { AiOrderRecord } from "../../shared/library/followOrders";
import { isPlaced } from "../../shared/library/placement";
import type { AiImageRequest } from "../request/imageRequest";
import type { UploadedImages } from "./imageUploads";

export const IMAGE_SERVICE: PaidServiceName = "picture";

/** What is sent to the server, and the input that it was made of. */
export interface AiImageOrder {
  inputKey: string;
  body: AiImageRequest & UploadedImages & { quoteToken: string };
}

export interface AiImageOrderRecord extends AiOrderRecord {
  kind: "order";
  orderId: string;
  taskId: string;
  pending: boolean;
  /** What was ordered. Missing on an order of another phone. */
  inputKey?: string;
  title?: string;
  /** Epoch ms of the last reply. */
  checkedAt?: number;
  priceText?: string;
  /** The server's status word. */
  status?: string;
  summary?: string;
  /** Why the server refused the request, although the order may have been placed. */
  refusal?: string;
}

/** One result picture of an order. */
export interface AiImageResultRecord extends AiResultRecord {
  kind: "image";
  orderId: string;
  url: string;
  title?: string;
  priceText?: string;
  width?: unknown;
  height?: unknown;
}

export const isImageOrder = (item: AiResultRecord): item is AiImageOrderRecord => item.kind === "order";
export const isImageResult = (item: AiResultRecord): item is AiImageResultRecord => item.kind === "image";

/** The order is running. Until the server has described it, that is only certain while it is being sent. */
export const isUnderWay = (order: AiImageOrderRecord, sentIds: readonly string[]): boolean =>
  order.pending && (isPlaced(order) || sentIds.includes(order.orderId));

export const orderKey = (orderId: string) => `order:${orderId}`;

export function newOrderId(): string {
  const random = Math.floor(Math.random() * 2 ** 32);
  return `img_${Date.now()}_${random.toString(16).padStart(8, "0")}`;
}

const TITLE_LENGTH = 120;

/** The order's entry in the library before the server has described it. */
export const newImageOrder = (order: OpenOrder<AiImageOrder>): AiImageOrderRecord => ({
  id: orderKey(order.id),
  kind: "order",
  orderId: order.id,
  taskId: "",
  inputKey: order.request.inputKey,
  idempotencyKey: order.id,
  pending: true,
  wasNeverPlaced: false,
  status: "",
  title: order.request.body.prompt.slice(0, TITLE_LENGTH),
});
