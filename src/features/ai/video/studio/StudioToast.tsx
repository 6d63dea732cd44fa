import { StyleSheet } from "react-native";
import { SV_SPACE, SVNotice } from "../../../../ui";
import { isVideoOpen } from "../orders/videoRecords";
import type { AiVideoStudio } from "./useAiVideoStudio";

/** What the studio has to say. It stands where it is seen, however long the form above it is. */
export function StudioToast({ studio }: { studio: AiVideoStudio }) {
  const { isDarkMode, orders } = studio;
  const { toast, activeOrder, isBeingSent } = orders;
  if (toast) {
    const tone = toast.type === "error" ? "danger" : toast.type;
    return <SVNotice isDarkMode={isDarkMode} tone={tone} text={toast.message} style={styles.toast} />;
  }
  // An order stands in the library, and tells of itself, only after its pictures have been uploaded.
  const isUploading = isBeingSent && (!activeOrder || !isVideoOpen(activeOrder));
  const running = isUploading ? "جارٍ الإرسال" : studio.isPreparing ? "جارٍ تجهيز الصور" : "";
  return running ? <SVNotice isDarkMode={isDarkMode} isBusy text={running} style={styles.toast} /> : null;
}

const styles = StyleSheet.create({ toast: { marginHorizontal: SV_SPACE.page, marginVertical: SV_SPACE[2] } });
