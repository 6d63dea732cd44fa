import { StyleSheet, View } from "react-native";
import { serverTime } from "../../../../lib/dates";
import { row, SV_SPACE, SVBadge, SVSurface, SVText } from "../../../../ui";
import { SVAiGenerationStatus } from "../../shared/controls/SVAiGenerationStatus";
import { SVAiResultActions } from "../../shared/controls/SVAiResultActions";
import { SVAiVideoPlayer } from "../../shared/controls/SVAiVideoPlayer";
import type { VideoOrders } from "./useAiVideoActiveOrder";
import { hasVideoFailed, normalizeVideoState, videoOf, type AiVideoOrderRecord } from "./videoRecords";

interface VideoOrderResultProps {
  isDarkMode: boolean;
  order: AiVideoOrderRecord;
  orders: VideoOrders;
}

/** One order: its video, or how far it is. */
export function VideoOrderResult({ isDarkMode, order, orders }: VideoOrderResultProps) {
  const { checking, downloading } = orders;
  const video = videoOf(order);
  const hasFailed = !video && hasVideoFailed(order);
  const check = () => orders.checkActiveOrder(order);
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.box}>
      <View style={styles.head}>
        <SVText isDarkMode={isDarkMode} type="section" style={styles.title}>
          {video ? "الفيديو جاهز" : "متابعة الطلب"}
        </SVText>
        <SVBadge
          isDarkMode={isDarkMode}
          label={normalizeVideoState(order)}
          tone={video ? "success" : hasFailed ? "danger" : "primary"}
        />
      </View>
      {video ? (
        <SVAiVideoPlayer uri={video} onRetry={check} style={styles.player} />
      ) : hasFailed ? (
        <SVText isDarkMode={isDarkMode} color="danger">
          تعذّر التوليد
        </SVText>
      ) : (
        <SVAiGenerationStatus
          isDarkMode={isDarkMode}
          startedAt={serverTime(order.createdAt)}
          checking={checking}
          onCheck={() => void check()}
        />
      )}
      {video || hasFailed ? (
        <SVAiResultActions
          isDarkMode={isDarkMode}
          saving={downloading}
          checking={checking}
          onSave={video ? () => void orders.saveActiveVideoToPhone(order) : undefined}
          onShare={video ? () => void orders.shareActiveVideo(order) : undefined}
          onRefresh={() => void check()}
          onClose={orders.clearActiveOrder}
        />
      ) : null}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  box: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1 },
  // Most videos are upright.
  player: { aspectRatio: 1 },
});
