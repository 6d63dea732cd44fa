import { StyleSheet } from "react-native";
import { SV_SPACE, SVNotice } from "../../../../ui";
import type { AiVideoStudio } from "./useAiVideoStudio";

/** What the studio has to say. It stands where it is seen, however long the form above it is. */
export function StudioToast({ studio }: { studio: AiVideoStudio }) {
  const { toast } = studio.orders;
  if (!toast) return null;
  const tone = toast.type === "error" ? "danger" : toast.type;
  return <SVNotice isDarkMode={studio.isDarkMode} tone={tone} text={toast.message} style={styles.toast} />;
}

const styles = StyleSheet.create({ toast: { marginHorizontal: SV_SPACE.page, marginVertical: SV_SPACE[2] } });
