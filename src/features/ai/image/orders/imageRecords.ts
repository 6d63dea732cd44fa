import type { OpenOrder } from "../../../../services/openOrders";
import type { AiResultRecord } from "../../shared/library/aiResultRepository";
import type { AiImageRequest } from "../request/imageRequest";
import type { UploadedImages } from "./imageUploads";

/** What is sent to the server, and the input that it was made of. */
export interface AiImageOrder {
  inputKey: string;
  body: AiImageRequest & UploadedImages & { quoteToken: string };
}

/** One order as the phone keeps it. It is in the library before anything is paid. */
export interface AiImageOrderRecord extends AiResultRecord {
  kind: "order";
  orderId: string;
  /** Empty until the server names one. */
  taskId: string;
  pending: boolean;
  /** What was ordered. Missing on an order of another phone. */
  inputKey?: string;
  /** The order as this phone sent it, so that it can be sent again, however old it is. */
  sentOrder?: OpenOrder<AiImageOrder>;
  /** The beginning of the prompt. */
  title?: string;
  /** Epoch ms of the last reply. */
  checkedAt?: number;
  priceText?: string;
  /** The server's word for how it stands. */
  status?: string;
  summary?: string;
  /** The server did not accept it: it runs only if the server says so. */
  isRefused?: boolean;
  /** Why the server refused its request, though the order may be placed; empty where nothing says so. */
  refusal?: string;
  /** The server has no such order, so that nothing was paid. */
  wasNeverPlaced?: boolean;
}

/** One picture that an order came to. */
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

/** It is known to be made. Before the server has told of it that is not known, except while it is being sent. */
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
