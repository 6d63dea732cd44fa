import type { OpenOrder } from "../../../../services/openOrders";
import type { AiResultRecord } from "../../shared/library/aiResultRepository";
import type { AiImageRequest } from "../request/imageRequest";
import type { UploadedImages } from "./imageUploads";

/** What is sent to the server, and the input that it was made of. */
export interface AiImageOrder {
  inputKey: string;
  body: AiImageRequest & UploadedImages & { quoteToken: string };
}

/** An order in the phone's library. It is stored there before anything is paid. */
export interface AiImageOrderRecord extends AiResultRecord {
  kind: "order";
  orderId: string;
  taskId: string;
  pending: boolean;
  /** What was ordered. Missing on an order of another phone. */
  inputKey?: string;
  /** The order as this phone sent it, so that it can be sent again, however old it is. */
  sentOrder?: OpenOrder<AiImageOrder>;
  title?: string;
  /** Epoch ms of the last reply. */
  checkedAt?: number;
  priceText?: string;
  /** The server's status word. */
  status?: string;
  summary?: string;
  /** The server refused the order. It only counts as running if a later reply says so. */
  isRefused?: boolean;
  /** Why the server refused the request, although the order may have been placed. */
  refusal?: string;
  /** The server doesn't know the order, so nothing was paid. */
  wasNeverPlaced?: boolean;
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
export const isUnderWay = (
  { pending, checkedAt, orderId }: AiImageOrderRecord,
  sentIds: readonly string[],
): boolean => pending && (checkedAt !== undefined || sentIds.includes(orderId));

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
  sentOrder: order,
  pending: true,
  wasNeverPlaced: false,
  status: "",
  title: order.request.body.prompt.slice(0, TITLE_LENGTH),
});
