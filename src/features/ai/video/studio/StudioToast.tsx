import { StyleSheet } from "react-native";
import { SV_SPACE, SVNotice } from "../../../../ui";
import { isVideoOpen } from "../orders/videoRecords";
import type { AiVideoStudio } from "./useAiVideoStudio";

/** The studio's notice. It is outside the scrolling form, so that it is always visible. */
export function StudioToast({ studio }: { studio: AiVideoStudio }) {
  const { orders } = studio;
  const { toast, activeOrder, isBeingSent } = orders;
  if (toast) {
    const tone = toast.type === "error" ? "danger" : toast.type;
    return <SVNotice tone={tone} text={toast.message} style={styles.toast} />;
  }
  // An order is only in the library, and shown there, once its pictures are uploaded.
  const isUploading = isBeingSent && (!activeOrder || !isVideoOpen(activeOrder));
  const running = isUploading ? "جارٍ الإرسال" : studio.isPreparing ? "جارٍ تجهيز الصور" : "";
  return running ? <SVNotice isBusy text={running} style={styles.toast} /> : null;
}

const styles = StyleSheet.create({ toast: { marginHorizontal: SV_SPACE.page, marginVertical: SV_SPACE[2] } });
