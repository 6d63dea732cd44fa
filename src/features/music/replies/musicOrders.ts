import { positiveNumber, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, asRecord, type Values } from "../../../lib/values";
import { replyData } from "../../../services/replies";
import { listedTitle } from "../songTitle";
import { getResults, type MusicTrack } from "./musicTracks";
import { firstField } from "./readReply";

export type MusicTaskStatus = "pending" | "completed" | "failed";

const OPERATIONS = ["cover", "generate", "replace", "extend", "lyrics_timing", "wav", "separation"] as const;

export type MusicOperation = (typeof OPERATIONS)[number];

/** The recording that was uploaded for an order and can be used again. */
export interface MusicOriginalUpload {
  id: string;
  sourceOrderId: string;
  name: string;
  /** The address for streaming. */
  url: string;
  /** As sent, or null. */
  expiresAt: unknown;
  playbackExpiresAt: unknown;
}

/** An order of the server's history. Copies are stored on the phone, so don't rename its fields. */
export interface MusicOrder {
  orderId: string;
  operation: MusicOperation;
  taskId: string;
  /** The track that was processed. */
  sourceOrderId: string;
  sourceAudioId: string;
  /** The number of timed words in a `lyrics_timing` order. */
  wordsCount: number;
  status: MusicTaskStatus;
  title: string;
  mode: string;
  amount: number;
  currency: string;
  tracks: MusicTrack[];
  /** The server's text about a failure. */
  message: string;
  /** "413": the recording was refused because of its copyright. */
  failureCode: string;
  mediaAvailable: boolean;
  mediaExpired: boolean;
  canReuseOriginalUpload: boolean;
  originalUploadName: string;
  /** The recording that was refused. */
  rejectedOriginalUploadId: string;
  rejectedSourceOrderId: string;
  originalUpload: MusicOriginalUpload | null;
  /** Times as sent, or null. */
  availableUntil: unknown;
  createdAt: unknown;
  completedAt: unknown;
}

const MAX_ORDERS = 50;

const STATUS_WORDS: readonly [MusicTaskStatus, readonly string[]][] = [
  [
    "failed",
    [
      "failed",
      "fail",
      "failure",
      "error",
      "refunded",
      "cancelled",
      "canceled",
      "create_task_failed",
      "generate_audio_failed",
      "callback_exception",
      "sensitive_word_error",
    ],
  ],
  ["completed", ["completed", "success", "done", "finished", "complete"]],
];

/** Every word that means neither "completed" nor "failed" counts as "pending". */
export function normalizeTaskStatus(status: unknown): MusicTaskStatus {
  const word = text(status).toLowerCase();
  return STATUS_WORDS.find(([, words]) => words.includes(word))?.[0] ?? "pending";
}

export function getHistoryItems(reply: unknown): MusicOrder[] {
  return asList(replyData(reply).items).slice(0, MAX_ORDERS).map(readOrder);
}

function readOrder(entry: unknown): MusicOrder {
  const order = asRecord(entry);
  const operation = OPERATIONS.find((known) => known === order.operation) ?? "cover";
  return {
    orderId: text(firstField([order], "orderId", "order_id")),
    operation,
    taskId: text(firstField([order], "taskId", "task_id")),
    sourceOrderId: text(order.sourceOrderId),
    sourceAudioId: text(order.sourceAudioId),
    wordsCount: positiveNumber(order.wordsCount),
    status: normalizeTaskStatus(firstField([order], "status", "state")),
    title: listedTitle(text(order.title), operation, order.operation),
    mode: text(order.mode),
    amount: toNumber(order.amount),
    currency: text(order.currency) || "YER",
    tracks: getResults({ tracks: asList(order.tracks) }),
    message: text(order.message),
    failureCode: text(firstField([order], "failureCode", "failure_code")),
    mediaAvailable: order.mediaAvailable === true,
    mediaExpired: order.mediaExpired === true,
    canReuseOriginalUpload: order.canReuseOriginalUpload === true,
    originalUploadName: text(order.originalUploadName),
    rejectedOriginalUploadId: text(order.rejectedOriginalUploadId),
    rejectedSourceOrderId: text(order.rejectedSourceOrderId),
    originalUpload: order.canReuseOriginalUpload === true ? readOriginalUpload(order) : null,
    availableUntil: firstField([order], "availableUntil", "available_until"),
    createdAt: firstField([order], "createdAt", "created_at"),
    completedAt: firstField([order], "completedAt", "completed_at"),
  };
}

function readOriginalUpload(order: Values): MusicOriginalUpload | null {
  const { id, sourceOrderId, name, url, expiresAt, playbackExpiresAt } = asRecord(order.originalUpload);
  if (typeof url !== "string") return null;
  return {
    id: text(id),
    sourceOrderId: text(sourceOrderId),
    name: text(name),
    url: text(url),
    expiresAt: expiresAt ?? null,
    playbackExpiresAt: playbackExpiresAt ?? null,
  };
}
