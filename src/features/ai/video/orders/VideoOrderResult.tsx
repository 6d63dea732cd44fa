/*
 * Shows one order as a card with a state, a title, its outcome and the actions that fit. The
 * outcome is chosen from the record and from orders, which also carries out the actions. The card
 * sets no state of its own, so the result of a check appears once the record or orders passed in
 * has changed.
 */
import { StyleSheet, View } from "react-native";
import { serverTime } from "../../../../lib/dates";
import { text } from "../../../../lib/text";
import { withRefusal } from "../../../../services/replies";
import { row, SV_SPACE, SVBadge, SVButton, SVNotice, SVSurface, SVText } from "../../../../ui";
import { CopyProgress } from "../../shared/controls/CopyProgress";
import { SVAiGenerationStatus } from "../../shared/controls/SVAiGenerationStatus";
import { SVAiProgress } from "../../shared/controls/SVAiProgress";
import { SVAiResultActions } from "../../shared/controls/SVAiResultActions";
import { SVAiVideoPlayer } from "../../shared/controls/SVAiVideoPlayer";
import { useIsCopyComing, useResultCopy } from "../../shared/library/resultCopies";
import { isPlaced } from "../../shared/library/placement";
import { NEVER_PLACED } from "../../shared/library/serverLists";
import type { VideoOrders } from "./useAiVideoActiveOrder";
import {
  extractVideoUrl,
  hasVideoFailed,
  isUnpaid,
  isVideoRefunded,
  shownVideoState,
  videoOf,
  videoTitle,
  type AiVideoOrderRecord,
} from "./videoRecords";

interface VideoOrderResultProps {
  order: AiVideoOrderRecord;
  orders: VideoOrders;
}

/** One order with its video or status. */
export function VideoOrderResult({ order, orders }: VideoOrderResultProps) {
  const video = videoOf(order);
  // A video outranks a failed state: an order that has both is shown as ready.
  const hasFailed = !video && hasVideoFailed(order);
  const isBeingSent = orders.underWay.includes(text(order.idempotencyKey));
  // The row of actions appears for a video, a failure or an overdue order. Saving and sharing are
  // left out without a video, while checking and closing stay possible. An order that is still
  // within its time gets its check button from Outcome instead.
  return (
    <SVSurface bordered style={styles.box}>
      <View style={styles.head}>
        <SVText type="section" style={styles.title}>
          {video ? "الفيديو جاهز" : "متابعة الطلب"}
        </SVText>
        <SVBadge
          label={shownVideoState(order, isBeingSent)}
          tone={video ? "success" : hasFailed ? "danger" : "primary"}
        />
      </View>
      <SVText color="textSecondary" numberOfLines={2}>
        {videoTitle(order)}
      </SVText>
      <Outcome order={order} orders={orders} isBeingSent={isBeingSent} />
      {video || hasFailed || orders.isOverdue ? (
        <SVAiResultActions
          saving={orders.downloading}
          checking={orders.checking}
          onSave={video ? () => void orders.saveActiveVideoToPhone(order) : undefined}
          onShare={video ? () => void orders.shareActiveVideo(order) : undefined}
          onRefresh={() => void orders.checkActiveOrder(order)}
          onClose={() => void orders.closeActiveOrder(order)}
        />
      ) : null}
    </SVSurface>
  );
}

/**
 * The first case that fits wins: a copy on its way, a video, a failure, a placed order still
 * waiting, a request being sent, and last an order whose fate is unknown. Moving a case changes
 * what is shown for records that fit several.
 */
function Outcome({ order, orders, isBeingSent }: VideoOrderResultProps & { isBeingSent: boolean }) {
  const { checking, isOverdue } = orders;
  const video = videoOf(order);
  const url = extractVideoUrl(order);
  // Both hooks stand before the first return because React needs the same hooks in the same order
  // on every render. The extracted address replaces any url that the record itself has.
  const isComing = useIsCopyComing({ ...order, url });
  const share = useResultCopy(url)?.share;
  const check = () => orders.checkActiveOrder(order);
  // Comes before the video, so no player is mounted while the copy is still arriving, and the
  // progress is shown instead.
  if (isComing) {
    return (
      <View style={styles.coming}>
        <SVText>جاري تحميل الفيديو</SVText>
        <CopyProgress share={share} />
      </View>
    );
  }
  if (video) {
    return <SVAiVideoPlayer videoId={order.id} uri={video} onRetry={check} style={styles.player} />;
  }
  // Reached only without a video, which agrees with hasFailed in the card above.
  if (hasVideoFailed(order)) {
    return <SVText color="danger">{failureText(order)}</SVText>;
  }
  if (isPlaced(order)) {
    return (
      <SVAiGenerationStatus
        startedAt={serverTime(order.createdAt)}
        checking={checking}
        // An overdue order has this button among its other actions.
        onCheck={isOverdue ? undefined : () => void check()}
      />
    );
  }
  // The order isn't known to be placed here. While its request is under way, progress is shown and
  // no check is offered; once the key has left underWay, the notice below takes over.
  if (isBeingSent) return <SVAiProgress title="جارٍ الإرسال" />;
  // A recorded refusal is given as the reason, otherwise the lack of a reply. Either way the order
  // may have been carried out, so the notice asks for a check first: a new order could be a second
  // one for the same video.
  const why = text(order.refusal) || "لم يصل رد الخادم.";
  return (
    <SVNotice tone="warning" text={`${why}\nلا يُعرف هل نُفذ الطلب. افحص حالته قبل أي طلب جديد.`}>
      <SVButton
        title="فحص الحالة"
        variant="secondary"
        compact
        loading={checking}
        onPress={() => void check()}
      />
    </SVNotice>
  );
}

/**
 * An unpaid order gets the refusal's reason and the advice that goes with it. For a paid one, the
 * returned money is mentioned only if the record counts as refunded; otherwise the text tells of
 * the failure alone.
 */
function failureText(order: AiVideoOrderRecord): string {
  if (isUnpaid(order)) return withRefusal(order.refusal, NEVER_PLACED);
  return isVideoRefunded(order) ? "تعذّر التوليد، وأُعيد المبلغ إلى رصيدك." : "تعذّر التوليد";
}

const styles = StyleSheet.create({
  box: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1 },
  coming: { ...row, justifyContent: "center", gap: SV_SPACE[2], padding: SV_SPACE[4] },
  // Most videos are in portrait format.
  player: { aspectRatio: 1 },
});
