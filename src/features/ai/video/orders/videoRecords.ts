import { serverTime, shortTime } from "../../../../lib/dates";
import { firstText, text } from "../../../../lib/text";
import { asList, asRecord, ownValue } from "../../../../lib/values";
import { replyData, type ReplyEnvelope } from "../../../../services/replies";
import type { AiOrderRecord } from "../../shared/library/followOrders";
import { isPlaced, isUnplaced } from "../../shared/library/placement";
import { describesOrder } from "../../shared/orderReplies";

export interface AiVideoOrderRecord extends AiOrderRecord {
  taskId?: unknown;
  /** Sent back to the server unchanged with every check. */
  checkPayload?: unknown;
  state?: unknown;
  status?: unknown;
  /** The tool that made it. */
  mode?: unknown;
  title?: unknown;
  /** The `OrderDescription`. Missing on an order of another phone or of an earlier version. */
  ordered?: unknown;
  templateCode?: unknown;
  templateThumb?: unknown;
  templatePreview?: unknown;
  /** In rials. */
  price?: unknown;
  videoUrl?: unknown;
  /** Why the server refused the order or its request. */
  refusal?: unknown;
}

/** The link to the video in an order or a reply; empty without one. */
export function extractVideoUrl(value: unknown): string {
  const source = replyData(value, ["data"]);
  const nested = [asRecord(source.result), asRecord(source.data)];
  return firstText(
    source.videoUrl,
    source.video_url,
    source.url,
    source.downloadUrl,
    source.download_url,
    asRecord(source.creation).url,
    ...nested.flatMap(({ videoUrl, video_url: videoUrl2, url }) => [videoUrl, videoUrl2, url]),
  );
}

export const describesVideoOrder = (reply: ReplyEnvelope): boolean =>
  describesOrder(reply, extractVideoUrl(reply) !== "");

const STATE_TEXTS: Readonly<Record<string, string>> = {
  success: "جاهز",
  ready: "جاهز",
  completed: "جاهز",
  committed: "جاهز",
  failed: "فشل التنفيذ",
  error: "فشل التنفيذ",
  refunded: "فشل التنفيذ",
  queueing: "في قائمة الانتظار",
  created: "في قائمة الانتظار",
  processing: "قيد المعالجة",
  started: "قيد المعالجة",
  reserved: "قيد المعالجة",
};

/** The order's status, as shown to the user. */
export function normalizeVideoState(value: unknown): string {
  const source = replyData(value, ["data"]);
  const word = firstText(source.state, source.status, asRecord(source.result).state).toLowerCase();
  return ownValue(STATE_TEXTS, word) ?? (word || "قيد المعالجة");
}

/** The time is added to the titles of templates and photos, as those of two customers are often the same. */
export function videoTitle({ title, mode, ordered, createdAt }: AiVideoOrderRecord): string {
  const moment = serverTime(createdAt);
  const isOfPhotos = mode === "templates" || asList(asRecord(ordered).files).length > 0;
  const time = isOfPhotos && moment ? shortTime(moment) : "";
  return [text(title) || "فيديو AI", time].filter(Boolean).join(" ");
}

export const isOrderedHere = ({ idempotencyKey }: AiVideoOrderRecord): boolean =>
  idempotencyKey !== undefined;

/** The status of an order in the library; unconfirmed until the server has described the order. */
export function shownVideoState(order: AiVideoOrderRecord, isBeingSent = false): string {
  if (isUnpaid(order)) return "لم يُنفذ";
  if (isVideoRefunded(order)) return "فشل التنفيذ · أُعيد المبلغ";
  if (!isVideoOpen(order) || isPlaced(order)) return normalizeVideoState(order);
  return isBeingSent ? "قيد الإرسال" : "لم تتأكد النتيجة";
}

const FAILED_WORDS = ["failed", "refunded", "error", "cancelled", "canceled"];

export function hasVideoFailed({ status, state }: AiVideoOrderRecord): boolean {
  return FAILED_WORDS.includes(firstText(status, state).toLowerCase());
}

/** The order has ended without ever being placed. */
export const isUnpaid = (order: AiVideoOrderRecord): boolean => hasVideoFailed(order) && isUnplaced(order);

export const isVideoRefunded = ({ status, state }: AiVideoOrderRecord): boolean =>
  [status, state].some((word) => text(word).toLowerCase() === "refunded");

/** The copy on the phone, else the link; empty without a video. */
export const videoOf = (order: AiVideoOrderRecord) => text(order.localUri) || extractVideoUrl(order);

/** The order has no video yet and hasn't failed. */
export const isVideoOpen = (order: AiVideoOrderRecord) => !videoOf(order) && !hasVideoFailed(order);

/** The order with the fields of the server's reply. Missing fields stay as they were. */
export function withReply(order: AiVideoOrderRecord, reply: unknown): AiVideoOrderRecord {
  const { success: _success, RC: _code, worker_url: _address, ...updated } = replyData(reply, ["data"]);
  const { state, status } = updated;
  return {
    ...order,
    ...updated,
    // Some code reads `state` first, other code `status`.
    state: firstText(state, status) || order.state,
    status: firstText(status, state) || order.status,
    orderId: firstText(updated.orderId, order.orderId),
    videoUrl: extractVideoUrl(updated) || extractVideoUrl(reply) || extractVideoUrl(order),
    checkedAt: new Date().toISOString(),
    wasNeverPlaced: false,
  };
}
