/*
 * Keeps the music studio's orders per account and turns them into the records that the app reads.
 * An order joins the request with a paid job, and the job decides the status, from which the
 * record derives its tracks, messages and links. Reading the status isn't neutral, as it can
 * refund a failed job. Tags in the job's words choose special outcomes, such as a refused
 * recording, late word times or links that end soon. sourceOf goes the other way and finds the
 * earlier order that a new request builds on.
 */
import { randomBytes } from "node:crypto";
import { text, type Body } from "../http/body";
import { perAccount, type Account } from "../state/accounts";
import { resultFiles } from "../ai/files";
import { findUpload } from "../ai/uploads";
import { hasTag } from "../ai/outcomeTags";
import { musicJobStatus, type MusicJob } from "./points";

export interface MusicOrder {
  orderId: string;
  operation: string;
  request: Body;
  /** The title and the lyrics of its songs. */
  title: string;
  /**
   * Split into words by alignedWords, which gives them their times.
   */
  lyrics: string;
  job: MusicJob;
  /** The uploaded recording, or empty. */
  uploadId: string;
  createdAt: string;
}

/**
 * Sent as sourceAudioId when a request means the uploaded recording and not one of the order's
 * tracks.
 */
const ORIGINAL_UPLOAD = "original_upload";
/**
 * The reported length of every track, over which the words are spread too.
 */
const SECONDS = 30;
/** The check at which words with the tag "wordless" are timed. */
const TIMED_AT_CHECK = 2;
const LINK_LIFETIME_MS = 600_000;
/** So short that the app has to ask for a new one soon. */
const SHORT_LINK_LIFETIME_MS = 40_000;

/** Newest first. */
export const musicOrdersOf = perAccount<MusicOrder[]>(() => []);

/**
 * Six random bytes make 12 hex digits after the kind.
 */
export const newMusicId = (kind: string) => `${kind}-${randomBytes(6).toString("hex")}`;

export const findMusicOrder = (account: Account, id: unknown) =>
  musicOrdersOf(account).find(({ orderId }) => orderId === text(id));

/** The order's status, in the words of the music studio. */
export function musicStatus(account: Account, { job }: MusicOrder): "processing" | "completed" | "failed" {
  // This call can return points to the account, so even showing an order can change the balance.
  // The studio has no word for "refunded" and reports it as "failed".
  const status = musicJobStatus(account, job);
  return status === "refunded" ? "failed" : status;
}

export function musicRecord(account: Account, origin: string, order: MusicOrder) {
  const { orderId, operation, request, title, uploadId, createdAt, job } = order;
  // Read before the rest, because reading it can set job.isRefunded, on which the word count below
  // depends.
  const status = musicStatus(account, order);
  const isRefusedRecording = status === "failed" && hasTag(job.words, "rights");
  const upload = findUpload(uploadId);
  // Computed once, so that the tracks and the original upload in one record end at the same
  // moment.
  const playbackExpiresAt = linkEnd(job.words);
  // A job paid in points has the price 0, so the amount is whichever of the two isn't zero: 30
  // points are shown as 30 MPT.
  return {
    orderId,
    operation,
    status,
    title,
    createdAt,
    completedAt: status === "processing" ? null : createdAt,
    mode: request.mode,
    amount: job.points || job.price,
    currency: job.points ? "MPT" : "YER",
    mediaAvailable: status === "completed",
    mediaExpired: false,
    sourceOrderId: text(request.sourceOrderId),
    sourceAudioId: text(request.sourceAudioId),
    wordsCount: operation === "lyrics_timing" ? alignedWords(order).length : 0,
    message: isRefusedRecording
      ? "رُفض التسجيل بسبب حقوق النشر، وأعيد المبلغ."
      : status === "failed"
        ? "تعذر إنشاء المقطع، وأعيد المبلغ."
        : "",
    ...(isRefusedRecording && {
      failureCode: "413",
      rejectedSourceOrderId: text(request.sourceOrderId),
      rejectedOriginalUploadId: uploadId,
    }),
    ...(upload && { originalUploadName: upload.name }),
    ...(upload &&
      status === "completed" && {
        canReuseOriginalUpload: true,
        originalUpload: {
          id: uploadId,
          sourceOrderId: orderId,
          name: upload.name,
          url: `${origin}/sandbox/uploads/${uploadId}`,
          expiresAt: new Date(Date.now() + 86_400_000).toISOString(),
          playbackExpiresAt,
        },
      }),
    tracks: status === "completed" ? tracksOf(origin, order, playbackExpiresAt) : [],
  };
}

const linkEnd = (words: string) =>
  new Date(Date.now() + (hasTag(words, "links") ? SHORT_LINK_LIFETIME_MS : LINK_LIFETIME_MS)).toISOString();

function tracksOf(origin: string, { operation, title, request }: MusicOrder, playbackExpiresAt: string) {
  // The result of this operation is the word times, not a sound.
  if (operation === "lyrics_timing") return [];
  const isWav = operation === "wav";
  // Only songs can be worked on further. A separated part can still be converted to WAV, but a WAV
  // file can't be converted again.
  const isSong = !isWav && operation !== "separation";
  // The ids restart at track-1 in each order, so a track is identified only together with its
  // order id.
  return trackTitles(operation, title, request).map((name, index) => ({
    ...namedTrack(operation, `track-${index + 1}`, resultFiles.sound(origin, playbackExpiresAt)),
    title: name,
    downloadUrl: resultFiles.sound(origin, playbackExpiresAt),
    playbackExpiresAt,
    duration: SECONDS,
    format: isWav ? "wav" : "mp3",
    canCover: isSong,
    canSeparate: isSong,
    canConvertWav: !isWav,
    canReplace: isSong,
    canExtend: isSong,
    canLyricsTiming: isSong && request.mode !== "instrumental",
  }));
}

/** The server has two spellings for a track's id and address. */
const namedTrack = (operation: string, id: string, url: string) =>
  operation === "cover" ? { audioId: id, audioUrl: url } : { id, url };

function trackTitles(operation: string, title: string, { separationMode, stemName }: Body): string[] {
  if (operation === "cover" || operation === "generate") return [title, `${title} (نسخة ثانية)`];
  // A WAV, a replaced part and an extension each give one track under the order's own title.
  if (operation !== "separation") return [title];
  if (separationMode === "split_stem_advanced") return [text(stemName) || "Vocals"];
  return separationMode === "split_stem"
    ? ["الغناء", "الطبول", "الباس", "بقية الآلات"]
    : ["الغناء", "الموسيقى"];
}

/** The time of each word. A word includes the space or line break that follows it in the song. */
export function alignedWords({ lyrics, job }: MusicOrder) {
  // With the tag, the words stay empty until the job's checks reach 2. A refunded job has none at
  // all.
  const isWordless = job.isRefunded || (hasTag(job.words, "wordless") && job.checks < TIMED_AT_CHECK);
  // "a b" gives "a " and "b". Lyrics without any word give null, hence the empty list.
  const words = isWordless ? [] : (lyrics.match(/\S+\s*/g) ?? []);
  // Ten words get 3 seconds each, and the second lasts from 3 to 5.7, which leaves a short gap
  // before the third. The minimum of 1 avoids a division by zero.
  const each = SECONDS / Math.max(1, words.length);
  return words.map((word, index) => ({ word, startS: index * each, endS: (index + 0.9) * each }));
}

/** The order whose track or upload a request uses. */
export function sourceOf(account: Account, { sourceOrderId, sourceAudioId }: Body) {
  // Undefined if the account has no such order; the upload id is then empty.
  const order = findMusicOrder(account, sourceOrderId);
  return {
    order,
    uploadId: sourceAudioId === ORIGINAL_UPLOAD ? (order?.uploadId ?? "") : "",
  };
}
