import { errorText } from "../../../lib/errors";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import { isDone, replyData, type ReplyEnvelope } from "../../../services/replies";
import { MUSIC_FOREGROUND_POLL_LIMIT, MUSIC_STATUS_POLL_MS } from "../../ai/shared/controls/statusTimes";
import { withOrderName } from "../../ai/shared/orderName";
import { sanitizeError } from "../replies/formats";
import { replyError } from "../replies/musicError";
import { normalizeTaskStatus, type MusicOrder } from "../replies/musicOrders";
import { getResults } from "../replies/musicTracks";
import { getTaskInfo } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import { bringUpToDate, type LoadHistory, type MusicOrdersOwner, type MusicOrdersStore } from "./ordersState";

const UNDER_WAY = "جاري التوليد";

interface FollowOptions {
  source: Pick<MusicSource, "adoptUploadedSource">;
  title?: string;
  /** Names an earlier order, if the form shows another one. */
  earlierName?: string;
  /** The agent hasn't turned to anything else since the press, so the library can open. */
  isUntouched?: boolean;
}

/** Follows accepted orders until they have ended. */
export function createSongFollowing(store: MusicOrdersStore, owner: MusicOrdersOwner) {
  const { snapshot, update, isStillHere, showNotice } = store;
  /** The number of status checks per order id. */
  const peeks = new Map<string, number>();
  const isDue = (orderId: string) => (peeks.get(orderId) ?? 0) < MUSIC_FOREGROUND_POLL_LIMIT;

  /** Starts to follow an order that the server has accepted. */
  function follow(
    reply: ReplyEnvelope,
    recording: MusicSourceAudio | null,
    { source, title = "", earlierName = "", isUntouched = true }: FollowOptions,
  ): void {
    const task = getTaskInfo(reply);
    const { orderId, taskId } = task;
    const isOver = getResults(reply).length > 0 || normalizeTaskStatus(task.status) !== "pending";
    if (recording) source.adoptUploadedSource(recording, orderId);
    update({ pendingOrder: !isOver && (orderId || taskId) ? { ...task, status: "pending" } : null });
    if (orderId) {
      update({
        focusedOrderId: orderId,
        focusedTitle: title,
        focusedStartedAt: Date.now(),
        expandedOrder: orderId,
      });
      if (isUntouched) owner.showLibrary();
    }
    if (!isUntouched || !(orderId || taskId)) {
      showNotice(earlierName ? withOrderName(earlierName, UNDER_WAY) : UNDER_WAY);
    }
  }

  /** Hides the notice about a running order, because the library shows its state. */
  function noteLibraryShown(): void {
    if (snapshot().notice.endsWith(UNDER_WAY)) showNotice("");
  }

  /**
   * Checks pending orders at intervals, up to a limit. Returns the function that stops it. Each time that the library
   * is shown again, the count starts at 0, and orders that had reached the limit are checked at once.
   */
  function watch(orderIds: readonly string[], loadHistory: LoadHistory): () => void {
    let isWatching = true;
    let isAsking = false;
    const isLate = !orderIds.every(isDue);
    peeks.clear();
    if (isLate) ask();
    const timer = setInterval(ask, MUSIC_STATUS_POLL_MS);

    function ask(): void {
      if (isAsking) return;
      isAsking = true;
      void peekAll().finally(() => {
        isAsking = false;
      });
    }

    async function peekAll(): Promise<void> {
      const haveEnded = await Promise.all(orderIds.filter(isDue).map(peek));
      if (haveEnded.includes(true)) await bringUpToDate(owner, loadHistory);
    }

    /** Resolves to true if the order has ended. */
    async function peek(orderId: string): Promise<boolean> {
      peeks.set(orderId, (peeks.get(orderId) ?? 0) + 1);
      const reply = await API.peekAiMusicCover({ orderId });
      if (!isWatching || !isStillHere() || !isDone(reply)) return false;
      const { status, manualReviewRequired } = replyData(reply);
      if (manualReviewRequired === true) peeks.set(orderId, MUSIC_FOREGROUND_POLL_LIMIT);
      if (!["completed", "failed"].includes(text(status).toLowerCase())) return false;
      const { pendingOrder, expandedOrder } = snapshot();
      if (pendingOrder?.orderId === orderId) {
        // Another song may be open and playing.
        update({ pendingOrder: null, expandedOrder: expandedOrder || orderId });
      }
      return true;
    }

    return () => {
      isWatching = false;
      clearInterval(timer);
    };
  }

  /** The user checks an order. */
  async function check(
    order: Pick<MusicOrder, "orderId" | "taskId">,
    loadHistory: LoadHistory,
  ): Promise<void> {
    const orderId = text(order.orderId);
    const taskId = text(order.taskId);
    if (!(orderId || taskId) || snapshot().checkingOrder) return;
    update({ checkingOrder: orderId || taskId });
    try {
      const reply = await API.checkAiMusicCover({
        orderId: orderId || undefined,
        taskId: taskId || undefined,
      });
      if (!isStillHere()) return;
      if (!isDone(reply)) throw replyError(reply, "تعذر فحص حالة الكوفر.");
      const status = normalizeTaskStatus(getTaskInfo(reply).status);
      await bringUpToDate(owner, loadHistory);
      if (!isStillHere()) return;
      if (status === "completed" && orderId) update({ expandedOrder: orderId });
      if (status !== "failed") return;
      const message = text(replyData(reply).message) || text(reply.message);
      showNotice(sanitizeError(message, "تعذر إنشاء الكوفر وتم استرجاع المبلغ."));
    } catch (error) {
      if (isStillHere()) showNotice(sanitizeError(errorText(error, ""), "تعذر فحص حالة الكوفر."));
    } finally {
      update({ checkingOrder: "" });
    }
  }

  return { follow, noteLibraryShown, watch, check };
}
