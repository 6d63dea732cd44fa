import { publicMediaError } from "../../../files/publicMediaError";
import { inYemen, serverTime } from "../../../lib/dates";
import { unitOf } from "../../../lib/money";
import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { firstNonEmpty } from "../../../lib/values";
import { wholeMoney } from "../../ai/shared/wholeMoney";
import type { MusicTrack } from "./musicTracks";

export { formatPlaybackTime } from "../../ai/shared/controls/formatPlaybackTime";

const KILOBYTE = 1024;
const MEGABYTE = 1024 * KILOBYTE;
/** Characters. */
const MAX_NAME_LENGTH = 70;

/** Returns an empty text if there is nothing to pay. */
export function formatMoney(amount: unknown, currency: unknown = "YER"): string {
  return wholeMoney(amount, unitOf(currency));
}

/** Returns an empty text if the size is unknown. */
export function formatBytes(bytes: unknown): string {
  const size = positiveNumber(bytes);
  if (size >= MEGABYTE) return `${(size / MEGABYTE).toFixed(size >= 10 * MEGABYTE ? 0 : 1)} MB`;
  if (size >= KILOBYTE) return `${Math.round(size / KILOBYTE)} KB`;
  return size ? `${size} B` : "";
}

/** Reused, because creating one takes longer than a hundred uses. */
let dateFormat: Intl.DateTimeFormat | undefined;

/** Returns an order's time by Yemen's clock, or an empty text. */
export function formatHistoryDate(value: unknown): string {
  const time = inYemen(serverTime(value) || NaN);
  if (Number.isNaN(time.getTime())) return "";
  try {
    dateFormat ??= new Intl.DateTimeFormat("ar", {
      year: "numeric",
      month: "short",
      day: "numeric",
      hour: "2-digit",
      minute: "2-digit",
      timeZone: "UTC",
    });
    return dateFormat.format(time);
  } catch {
    return time.toISOString().slice(0, 16).replace("T", " ");
  }
}

/** The name under which a track is saved. */
export function safeCoverFileName(track: Partial<MusicTrack> | null | undefined, index = 0): string {
  const unnamed = `cover_${index + 1}`;
  const name = text(firstNonEmpty(track?.title, track?.id, unnamed))
    .replace(/[^\p{L}\p{N}_-]+/gu, "_")
    .replace(/^_+|_+$/g, "");
  // Cuts between whole characters, as half of one isn't valid in a file name.
  const shortened = [...name].slice(0, MAX_NAME_LENGTH).join("");
  return `Sarvo_${shortened || unnamed}.${track?.format === "wav" ? "wav" : "mp3"}`;
}

/** Returns the failure's message if it is meant for the user, else the fallback. All messages of the studio use it. */
export function sanitizeError(message: unknown, fallback = "تعذر تنفيذ الطلب حاليًا. حاول مرة أخرى."): string {
  return publicMediaError(message, fallback);
}
