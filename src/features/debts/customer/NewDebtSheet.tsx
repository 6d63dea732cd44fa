import { ScrollView, StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVIconButton, SVSafeModal, SVSheetGrip, SVText } from "../../../ui";
import { ManualDebtForm } from "./ManualDebtForm";
import type { CustomerChanges } from "./useCustomerChanges";

interface NewDebtSheetProps {
  isDarkMode: boolean;
  changes: CustomerChanges;
  onClose: () => void;
  onSaved: (customerName: string) => void;
}

/** A debt of somebody who may not stand in the book yet. */
export function NewDebtSheet({ isDarkMode, changes, onClose, onSaved }: NewDebtSheetProps) {
  const { isWriting } = changes;
  const close = () => {
    if (!isWriting) onClose();
  };
  return (
    <SVSafeModal
      isDarkMode={isDarkMode}
      label="دين جديد"
      visible
      keyboardDismissFirst
      onRequestClose={close}
      testID="new-debt-sheet"
    >
      <SVSheetGrip isDarkMode={isDarkMode} style={styles.grip} />
      <View style={styles.header}>
        <SVText isDarkMode={isDarkMode} type="section" style={styles.title}>
          دين جديد
        </SVText>
        <SVIconButton
          isDarkMode={isDarkMode}
          icon="close"
          label="إغلاق"
          disabled={isWriting}
          onPress={close}
        />
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        <ManualDebtForm isDarkMode={isDarkMode} changes={changes} onSaved={onSaved} />
      </ScrollView>
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  grip: { marginVertical: SV_SPACE[2] },
  header: { ...row, gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  title: { flex: 1 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
});
