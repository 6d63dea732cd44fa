/*
 * Reads loosely shaped server replies into the values that picture orders work with. The reply
 * readers unwrap the envelope with replyData and then try several field names in a fixed order,
 * the first usable one winning. Pictures found by extractResultImages also help to decide whether
 * a reply describes an order and whether that order is over. No state is kept between calls.
 */
import { isForUser, text } from "../../../../lib/text";
import { asRecord, firstNonEmpty, isRecord, type Values } from "../../../../lib/values";
import { replyData, type ReplyEnvelope } from "../../../../services/replies";
import { describesOrder } from "../../shared/orderReplies";

export interface AiImageQuote {
  quoteToken: string;
  /** In rials. 0 if the order is free. */
  price: number;
  /** Epoch ms. */
  expiresAt: number;
  /**
   * Empty if the server names none; placing then makes an id of its own.
   */
  orderId: string;
}

interface ResultImage {
  id: string;
  url: string;
  width?: unknown;
  height?: unknown;
}

/**
 * The order matters: the first name that holds an array wins, even if that array is empty.
 */
const LISTS = ["images", "resultImages", "outputs", "results", "urls", "imageUrls"];
/**
 * Compared with a status in lower case, so an entry with a capital would never match.
 */
const FINAL_STATUSES = ["failed", "error", "refunded", "cancelled", "completed", "success", "ready"];

/** Returns null without a price that can be confirmed. */
export function readAiImageQuote(reply: unknown): AiImageQuote | null {
  const { quoteToken, price, expiresAt, orderId } = replyData(reply);
  // Number(null) and Number("") are both 0, which would turn a missing price into a free order. So
  // text is converted only if it isn't empty.
  const amount = typeof price === "number" || text(price) ? Number(price) : NaN;
  const hasTime = typeof expiresAt === "number" && expiresAt > 0;
  // Comparisons with NaN are false, so this form also rejects a price that isn't a number, which
  // amount < 0 would let through.
  if (!text(quoteToken) || !hasTime || !(amount >= 0 && amount < Infinity)) return null;
  return {
    quoteToken: text(quoteToken),
    price: amount,
    expiresAt,
    orderId: text(orderId),
  };
}

/** The result pictures that the reply names. */
export function extractResultImages(reply: unknown): ResultImage[] {
  const source = replyData(reply);
  const list = LISTS.map((name) => source[name]).find(Array.isArray) as unknown[] | undefined;
  if (list) return list.map(readImage).filter(({ url }) => url);
  const { imageUrl, imageURL, resultUrl, url, downloadUrl } = source;
  const only = text(firstNonEmpty(imageUrl, imageURL, resultUrl, url, downloadUrl));
  return only ? [{ id: "img_0", url: only }] : [];
}

function readImage(entry: unknown, index: number): ResultImage {
  // A picture without an id of its own is known by its place, so a reply that lists the same
  // pictures in another order gives them other ids.
  const id = `img_${index}`;
  if (!isRecord(entry)) return { id, url: text(entry) };
  const { url, imageUrl, imageURL, resultUrl, downloadUrl, width, height } = entry;
  return {
    id: text(firstNonEmpty(entry.id, entry.imageId, entry.imageUUID)) || id,
    url: text(firstNonEmpty(url, imageUrl, imageURL, resultUrl, downloadUrl)),
    width,
    height,
  };
}

/**
 * Placing turns a check's reply into null if this is false, and after a refusal it shows the
 * library instead of the reason if this is true.
 */
export const describesImageOrder = (reply: ReplyEnvelope): boolean =>
  describesOrder(reply, extractResultImages(reply).length > 0);

export function statusOf(data: Values): string {
  return text(firstNonEmpty(data.status, data.state));
}

/**
 * An unknown or missing status counts as pending until a picture arrives, so a new final status
 * word has to be added to the list.
 */
export function isAiImageOperationPending(reply: unknown): boolean {
  const isOver = FINAL_STATUSES.includes(statusOf(replyData(reply)).toLowerCase());
  return !isOver && extractResultImages(reply).length === 0;
}

/** An id is empty if the reply doesn't name it. */
export function extractOrderInfo(reply: unknown): { orderId: string; taskId: string } {
  const source = replyData(reply);
  // A further level is tried last. asRecord lets result be something else, such as the text "x".
  const [result, data] = [asRecord(source.result), asRecord(source.data)];
  return {
    orderId: text(firstNonEmpty(source.orderId, source.order_id, source.id, result.orderId, data.orderId)),
    taskId: text(firstNonEmpty(source.taskId, source.task_id, source.taskUUID, result.taskId, data.taskId)),
  };
}

/** Words from the providers behind the studio and their billing. */
const PROVIDER_WORDS = [
  "runware",
  "openrouter",
  "external inference",
  "paid invoice",
  "credit card",
  "top-up",
  "api key",
  "bearer",
  "https://",
  "http://",
];

/** The message if it is meant for the user, else the fallback. */
export function sanitizeProviderText(message: unknown, fallback = "تعذر تنفيذ الطلب. حاول لاحقًا."): string {
  // An empty fallback lets a caller find out that there is nothing fit to show, as placing does
  // with a refusal's reason.
  const shown = text(message);
  const isTechnical = PROVIDER_WORDS.some((word) => shown.toLowerCase().includes(word));
  return isForUser(shown) && !isTechnical ? shown : fallback;
}
