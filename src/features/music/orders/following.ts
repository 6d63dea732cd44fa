/*
 * Looks after an AI music order once the server has accepted it. A reply is first turned into the
 * pending order in the shared store. A timer then asks about that order until it ends or the limit
 * is reached, and the person can also ask once by hand. The count of timed questions outlives each
 * watcher, so a restart for the same order goes on counting. Results are dropped when the store
 * says that it is no longer there.
 */
import { errorText } from "../../../lib/errors";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import { isDone, replyData, type ReplyEnvelope } from "../../../services/replies";
import { MUSIC_FOREGROUND_POLL_LIMIT, MUSIC_STATUS_POLL_MS } from "../../ai/shared/controls/statusTimes";
import { sanitizeError } from "../replies/formats";
import { replyError } from "../replies/musicError";
import { normalizeTaskStatus, type MusicOrder } from "../replies/musicOrders";
import { getResults } from "../replies/musicTracks";
import { getTaskInfo } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import { bringUpToDate, type LoadHistory, type MusicOrdersOwner, type MusicOrdersStore } from "./ordersState";

interface FollowOptions {
  source: Pick<MusicSource, "adoptUploadedSource">;
  /** The person has not begun anything else since. */
  isUntouched?: boolean;
}

/** Follows what was ordered until it has ended. */
export function createFollowing(store: MusicOrdersStore, owner: MusicOrdersOwner) {
  const { snapshot, update, isStillHere, showNotice } = store;
  /** How often was asked about which order. */
  let peeks = { orderId: "", count: 0 };

  /** Takes over an order that the server has accepted. */
  function follow(
    reply: ReplyEnvelope,
    recording: MusicSourceAudio | null,
    { source, isUntouched = true }: FollowOptions,
  ): void {
    const task = getTaskInfo(reply);
    const { orderId, taskId } = task;
    // Tracks in the reply end the order whatever its status says; without tracks, any normalized
    // status other than "pending" does.
    const isOver = getResults(reply).length > 0 || normalizeTaskStatus(task.status) !== "pending";
    if (recording) source.adoptUploadedSource(recording, orderId);
    // One of the two ids is enough to keep an order pending. With neither, nothing could be asked
    // about, so the field is cleared.
    update({ pendingOrder: !isOver && (orderId || taskId) ? { ...task, status: "pending" } : null });
    if (orderId) {
      update({ focusedOrderId: orderId, focusedStartedAt: Date.now(), expandedOrder: orderId });
      if (isUntouched) owner.showLibrary();
    }
    if (!isUntouched || !(orderId || taskId)) showNotice("جاري التوليد");
  }

  /** Asks about the pending order again and again, until the function that it gets is called. */
  function watch(loadHistory: LoadHistory): () => void {
    const orderId = snapshot().pendingOrder?.orderId ?? "";
    // Resets the count only when the order changes, so watching the same order again doesn't grant
    // it new questions.
    if (peeks.orderId !== orderId) peeks = { orderId, count: 0 };
    if (!orderId) return () => undefined;
    let isWatching = true;
    let isAsking = false;
    const timer = setInterval(() => {
      // A reply may take longer than one interval. Such ticks are skipped and not counted, so
      // questions never overlap.
      if (isAsking) return;
      if (peeks.count >= MUSIC_FOREGROUND_POLL_LIMIT) {
        stop();
        return;
      }
      peeks.count += 1;
      isAsking = true;
      void peek().finally(() => {
        isAsking = false;
      });
    }, MUSIC_STATUS_POLL_MS);

    function stop(): void {
      isWatching = false;
      clearInterval(timer);
    }

    async function peek(): Promise<void> {
      // A failed request becomes null: it has used up one question, and the next tick simply asks
      // again.
      const reply = await API.peekAiMusicCover({ orderId }).catch(() => null);
      if (!reply || !isWatching || !isStillHere() || !isDone(reply)) return;
      const { status, manualReviewRequired } = replyData(reply);
      if (status === "completed" || status === "failed") {
        update({ pendingOrder: null, expandedOrder: orderId });
        await bringUpToDate(owner, loadHistory);
      } else if (manualReviewRequired === true) {
        // Uses up the remaining questions: the next tick stops the timer, and a later watcher of
        // this order stops without asking too.
        peeks.count = MUSIC_FOREGROUND_POLL_LIMIT;
      }
    }
    return stop;
  }

  /** The person asks how an order stands. */
  async function check(
    order: Pick<MusicOrder, "orderId" | "taskId">,
    loadHistory: LoadHistory,
  ): Promise<void> {
    const orderId = text(order.orderId);
    const taskId = text(order.taskId);
    // Only one check runs at a time, for whichever order, because the field holds a single id.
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
      // The refresh was awaited, so the store may have gone in the meantime.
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

  return { follow, watch, check };
}
