import { serverTime } from "../../../lib/dates";
import { serverNow } from "../../../services/serverClock";
import type { MusicOrder, MusicOriginalUpload } from "../replies/musicOrders";

export interface MusicUploadListItem {
  entry: MusicOrder;
  /** Null if the server has no link to the recording. */
  original: MusicOriginalUpload | null;
  key: string;
}

const MAX_UPLOADS = 50;
/** The failure code of a recording that was refused because of its copyright. */
const REFUSED = "413";

/** The uploaded recordings that can be used again, without duplicates. A refused one is left out of all orders. */
export function originalMusicUploads(
  history: readonly MusicOrder[],
  now = serverNow(),
): MusicUploadListItem[] {
  const refusals = history.filter(({ failureCode }) => failureCode === REFUSED);
  const refusedUploads = new Set(refusals.map((order) => order.rejectedOriginalUploadId));
  const refusedOrders = new Set(refusals.flatMap((order) => [order.orderId, order.rejectedSourceOrderId]));

  const uploads = new Map<string, MusicUploadListItem>();
  for (const entry of history) {
    const { orderId, originalUpload: original } = entry;
    const expiresAt = serverTime(original?.expiresAt);
    const isUsable =
      entry.canReuseOriginalUpload &&
      !entry.mediaExpired &&
      !(original?.id && refusedUploads.has(original.id)) &&
      !(orderId && refusedOrders.has(orderId)) &&
      !(expiresAt && expiresAt <= now);
    const key = original?.id || orderId;
    if (isUsable && !uploads.has(key)) uploads.set(key, { entry, original, key });
  }
  return [...uploads.values()].slice(0, MAX_UPLOADS);
}
