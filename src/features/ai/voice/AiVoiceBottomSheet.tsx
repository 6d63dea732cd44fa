import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVEmptyState, SVIconButton, SVSafeModal, SVText } from "../../../ui";

interface AiVoiceBottomSheetProps {
  visible: boolean;
  onClose: () => void;
  isDarkMode: boolean;
}

/** Spoken adverts, which this version of the app doesn't have. */
export function AiVoiceBottomSheet({ visible, onClose, isDarkMode }: AiVoiceBottomSheetProps) {
  return (
    <SVSafeModal
      label="الإعلان الصوتي"
      visible={visible}
      isDarkMode={isDarkMode}
      onRequestClose={onClose}
      maxHeight="96%"
      testID="ai-voice-studio"
    >
      <View style={styles.head}>
        <SVText isDarkMode={isDarkMode} type="section" role="heading" style={styles.title}>
          الإعلان الصوتي
        </SVText>
        <SVIconButton isDarkMode={isDarkMode} icon="close" label="إغلاق الإعلان الصوتي" onPress={onClose} />
      </View>
      <SVEmptyState
        isDarkMode={isDarkMode}
        icon="time-outline"
        title="هذا القسم غير متاح بعد"
        description="سيظهر هنا في إصدار لاحق من التطبيق."
      />
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  head: { ...row, gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingTop: SV_SPACE[4] },
  title: { flex: 1 },
});
