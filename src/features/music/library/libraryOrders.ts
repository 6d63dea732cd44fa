import { serverTime, shortTime } from "../../../lib/dates";
import type { StudioOperation } from "../form/musicForm";
import { getHistoryItems, type MusicOperation, type MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";

const OPERATION_LABELS: Record<MusicOperation, string> = {
  cover: "كوفر",
  generate: "تأليف",
  replace: "تعديل مقطع",
  extend: "تمديد",
  lyrics_timing: "فيديو كلمات",
  separation: "فصل المسارات",
  wav: "تحويل WAV",
};

/** The last order of this screen. The server's list may not have it yet. */
interface NewOrder {
  focusedOrderId: string;
  focusedTitle: string;
  /** Epoch ms. */
  focusedStartedAt: number;
}

/** Timed lyrics are only used for a video, so they aren't listed. */
export const resultsOf = (history: readonly MusicOrder[]): MusicOrder[] =>
  history.filter(({ operation }) => operation !== "lyrics_timing");

/** Returns the new order first, even if the server doesn't list it yet. */
export function listedOrders(
  history: readonly MusicOrder[],
  { focusedOrderId, focusedTitle, focusedStartedAt }: NewOrder,
): MusicOrder[] {
  const isNew = ({ orderId }: MusicOrder) => orderId === focusedOrderId;
  const results = resultsOf(history);
  const isMissing = focusedOrderId !== "" && !history.some(isNew);
  return [
    ...(isMissing ? newOrder(focusedOrderId, focusedTitle, focusedStartedAt) : []),
    ...results.filter(isNew),
    ...results.filter((order) => !isNew(order)),
  ];
}

/** The new order in the form in which the server lists orders. */
const newOrder = (orderId: string, title: string, createdAt: number): MusicOrder[] =>
  getHistoryItems({ items: [{ orderId, title: title || "مقطع موسيقي", createdAt }] });

/** The order's kind and state. A pending one also has its time, as a colleague may have ordered the same song. */
export function orderSummary({ operation, status, mediaExpired, tracks, createdAt }: MusicOrder): string {
  if (status === "pending") {
    const moment = serverTime(createdAt);
    // An order that the server doesn't list yet only seems to be a cover.
    const kind = operation !== "cover" && OPERATION_LABELS[operation];
    return [kind, "جاري التوليد", moment && shortTime(moment)].filter(Boolean).join(" · ");
  }
  const state = status === "failed" ? "فشلت العملية" : mediaExpired ? "انتهى توفر الملف" : "جاهز";
  const parts = [OPERATION_LABELS[operation], state];
  if (tracks.length) parts.push(`${tracks.length} مسار`);
  return parts.join(" · ");
}

/** Returns what the studio can do with a track: the selected operation, if that is possible. */
export function trackUse(
  { canCover, canConvertWav, canSeparate }: MusicTrack,
  chosen?: StudioOperation,
): StudioOperation | undefined {
  const isPossible = { cover: canCover, wav: canConvertWav, separation: canSeparate };
  const uses = (["cover", "wav", "separation"] as const).filter((use) => isPossible[use]);
  return uses.find((use) => use === chosen) ?? uses[0];
}

/** The key of a track for playing and downloading. */
export const trackKey = (orderId: string, track: Pick<MusicTrack, "id">, index: number): string =>
  `${orderId}:${track.id.trim() || index}`;
