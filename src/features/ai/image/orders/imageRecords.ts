import { singleSpaced } from "../../../../lib/text";
import { asList, asRecord, parseJson } from "../../../../lib/values";
import type { AiResultRecord } from "../../shared/library/aiResultRepository";
import { samePicture } from "../../shared/pickedImage";

/** One order as the phone keeps it. It stands in the library before anything is paid. */
export interface AiImageOrderRecord extends AiResultRecord {
  kind: "order";
  orderId: string;
  /** Empty until the server names one. */
  taskId: string;
  pending: boolean;
  /** What was ordered; missing on an order that only the server's history told of. */
  inputKey?: string;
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

/** As it stands in the library before the server has told of it. */
export const newImageOrder = (orderId: string, inputKey: string, prompt: string): AiImageOrderRecord => ({
  id: orderKey(orderId),
  kind: "order",
  orderId,
  taskId: "",
  inputKey,
  pending: true,
  wasNeverPlaced: false,
  status: "",
  title: prompt.trim().slice(0, TITLE_LENGTH),
});

/** What the person would call the same order, whichever model makes it. */
export function sameOrder(inputKey: string): unknown {
  const { prompt, images } = asRecord(parseJson(inputKey));
  return ["ai-image", singleSpaced(prompt), asList(images).map(samePicture)];
}
