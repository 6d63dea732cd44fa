import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, asRecord, firstNonEmpty, firstPresent, isRecord, type Values } from "../../../lib/values";
import { replyData } from "../../../services/replies";
import { quoteEnd } from "../../ai/shared/quoteEnd";

/** The price of an order. Only a quote with an id and a price above 0 can be confirmed. */
export interface MusicQuote {
  quoteId: string;
  price: number;
  /** "MPT" are music points. */
  currency: "YER" | "MPT";
  /** As sent, or null. */
  expiresAt: unknown;
  /** See `quoteEnd`. */
  endsAt: number;
}

export interface MusicTaskInfo {
  taskId: string;
  orderId: string;
  /** The server's own word in lower case. */
  status: string;
}

/** The address for an upload, as sent. Every field can be absent. */
export type MusicUploadSlot = Partial<
  Record<
    "putUrl" | "uploadUrl" | "url" | "method" | "headers" | "id" | "uploadId" | "key" | "expiresAt",
    unknown
  >
>;

export interface PickedAudio {
  uri: string;
  fileName: string;
  mimeType: string;
  /** Bytes; 0 if unknown. */
  fileSize: number;
}

/** Returns the first of these fields that isn't empty, in the first record that has one; else null. */
export function firstField(records: readonly Values[], ...names: string[]): unknown {
  return firstNonEmpty(...records.flatMap((record) => names.map((name) => record[name]))) ?? null;
}

/** The reply's data, and the reply itself, as some replies have a field there. */
const levelsOf = (reply: unknown): [Values, Values] => [replyData(reply), asRecord(reply)];

export function getQuoteInfo(reply: unknown): MusicQuote {
  const levels = levelsOf(reply);
  const [data, outer] = levels;
  const price = firstPresent(
    data.paymentAmount,
    data.salePriceYER,
    data.priceYER,
    data.price_yer,
    data.walletAmount,
    data.price,
    outer.salePriceYER,
    outer.priceYER,
    outer.price,
  );
  const expiresAt = firstField(levels, "expiresAt", "expires_at");
  return {
    quoteId: text(firstField(levels, "quoteId", "quote_id")),
    price: toNumber(price),
    currency: data.currency === "MPT" ? "MPT" : "YER",
    expiresAt,
    endsAt: quoteEnd(expiresAt),
  };
}

export function getTaskInfo(reply: unknown): MusicTaskInfo {
  const levels = levelsOf(reply);
  const [data, outer] = levels;
  const taskId = firstField([data], "taskId", "task_id", "id") ?? firstField([outer], "taskId", "task_id");
  return {
    taskId: text(taskId),
    orderId: text(firstField(levels, "orderId", "order_id")),
    status: text(firstField(levels, "status", "state")).toLowerCase(),
  };
}

export function getUploadSlot(reply: unknown): MusicUploadSlot | null {
  const [data, outer] = levelsOf(reply);
  const slots = [asList(data.uploads)[0], asList(outer.uploads)[0], data.upload, outer.upload];
  return slots.find(isRecord) ?? null;
}

/** Reads the picker's file; null if nothing was picked. */
export function normalizeAsset(asset: unknown): PickedAudio | null {
  const file = asRecord(asset);
  const uri = text(file.uri);
  if (!uri) return null;
  return {
    uri,
    fileName: text(firstField([file], "name", "fileName")) || `cover_audio_${Date.now()}.mp3`,
    mimeType: text(firstField([file], "mimeType", "type")) || "audio/mpeg",
    fileSize: toNumber(firstPresent(file.size, file.fileSize)),
  };
}
