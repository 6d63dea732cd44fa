import { serverTime, shortTime } from "../../../lib/dates";
import type { StudioOperation } from "../form/musicForm";
import { getHistoryItems, withOwnName, type MusicOperation, type MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import { recordingTitle } from "../source/musicSource";

const OPERATION_LABELS: Record<MusicOperation, string> = {
  cover: "كوفر",
  generate: "تأليف",
  replace: "تعديل مقطع",
  extend: "تمديد",
  lyrics_timing: "فيديو كلمات",
  separation: "فصل المسارات",
  wav: "تحويل WAV",
};

/** The order that was placed last, which the server's list may not have yet. */
interface NewOrder {
  focusedOrderId: string;
  focusedTitle: string;
  /** Epoch ms. */
  focusedStartedAt: number;
}

/** Timed lyrics serve a video and are no result of their own. */
export const resultsOf = (history: readonly MusicOrder[]): MusicOrder[] =>
  history.filter(({ operation }) => operation !== "lyrics_timing");

/** The newly placed order first, also before the server lists it. */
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

/** As the server would list it. */
const newOrder = (orderId: string, title: string, createdAt: number): MusicOrder[] =>
  getHistoryItems({ items: [{ orderId, title: title || "مقطع موسيقي", createdAt }] });

/** What was given no title carries the name of its recording or song, and so do its tracks. */
export function withNames(history: readonly MusicOrder[]): MusicOrder[] {
  const sourceOf = ({ sourceOrderId }: MusicOrder) =>
    history.find(({ orderId }) => orderId !== "" && orderId === sourceOrderId);
  const ownName = ({ title, originalUploadName }: MusicOrder) =>
    withOwnName(title, recordingTitle(originalUploadName));

  return history.map((order) => {
    const source = sourceOf(order);
    const name = recordingTitle(order.originalUploadName) || (source ? ownName(source) : "");
    const tracks = order.tracks.map((track) => ({ ...track, title: withOwnName(track.title, name) }));
    return { ...order, title: withOwnName(order.title, name), tracks };
  });
}

/** What the order was and how it stands. A colleague may be having the same song made: its time tells them apart. */
export function orderSummary({ operation, status, mediaExpired, tracks, createdAt }: MusicOrder): string {
  if (status === "pending") {
    const moment = serverTime(createdAt);
    return ["جاري التوليد", moment && shortTime(moment)].filter(Boolean).join(" · ");
  }
  const state = status === "failed" ? "فشلت العملية" : mediaExpired ? "انتهى توفر الملف" : "جاهز";
  const parts = [OPERATION_LABELS[operation], state];
  if (tracks.length) parts.push(`${tracks.length} مسار`);
  return parts.join(" · ");
}

/** What the studio can do with a track as its source: what is chosen already, where that is possible. */
export function trackUse(
  { canCover, canConvertWav, canSeparate }: MusicTrack,
  chosen?: StudioOperation,
): StudioOperation | undefined {
  const isPossible = { cover: canCover, wav: canConvertWav, separation: canSeparate };
  const uses = (["cover", "wav", "separation"] as const).filter((use) => isPossible[use]);
  return uses.find((use) => use === chosen) ?? uses[0];
}

/** Names a track for the player and for its download. */
export const trackKey = (orderId: string, track: Pick<MusicTrack, "id">, index: number): string =>
  `${orderId}:${track.id.trim() || index}`;
