import { StyleSheet } from "react-native";
import { SV_SPACE, SVNotice } from "../../../../ui";
import type { AiVideoStudio } from "./useAiVideoStudio";

/** The studio's notice. It is outside the scrolling form, so that it is always visible. */
export function StudioToast({ studio }: { studio: AiVideoStudio }) {
  const { orders } = studio;
  const { toast, activeOrder, underWay } = orders;
  if (toast) {
    const tone = toast.type === "error" ? "danger" : toast.type;
    return <SVNotice tone={tone} text={toast.message} style={styles.toast} />;
  }
  // The shown order has its own status. A new order is only shown once its pictures are uploaded.
  const isSendingAnother = underWay.some((key) => key !== activeOrder?.idempotencyKey);
  const running = isSendingAnother ? "جارٍ الإرسال" : studio.isPreparing ? "جارٍ تجهيز الصور" : "";
  return running ? <SVNotice isBusy text={running} style={styles.toast} /> : null;
}

const styles = StyleSheet.create({ toast: { marginHorizontal: SV_SPACE.page, marginVertical: SV_SPACE[2] } });
