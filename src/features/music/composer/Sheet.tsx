/*
 * Shows content in a modal below a fixed head with a title and a button that closes it. Short
 * content goes into a scroll view here, while content that scrolls by itself gets a plain view
 * that fills the sheet.
 */
import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVSafeModal, SVText } from "../../../ui";

interface SheetProps {
  visible: boolean;
  title: string;
  /**
   * Called by the button and by the modal's own request to close. The sheet stays until the parent
   * sets `visible` to false.
   */
  onClose: () => void;
  children: ReactNode;
  /** The content fills the sheet and scrolls by itself. */
  scrollsItself?: boolean;
}

export function Sheet({ visible, title, onClose, children, scrollsItself = false }: SheetProps) {
  return (
    <SVSafeModal
      label={title}
      visible={visible}
      onRequestClose={onClose}
      keyboardDismissFirst
      maxHeight="95%"
      contentStyle={scrollsItself && styles.tall}
    >
      <View style={styles.head}>
        <SVText type="section" role="heading" style={styles.fill}>
          {title}
        </SVText>
        <SVButton title="تم" variant="secondary" compact onPress={onClose} />
      </View>
      {scrollsItself ? (
        <View style={styles.fill}>{children}</View>
      ) : (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          nestedScrollEnabled
          contentContainerStyle={styles.body}
        >
          {children}
        </ScrollView>
      )}
    </SVSafeModal>
  );
}

/**
 * `tall` gives the sheet a height of its own, so that `fill` has space to take up; a maximum
 * height alone doesn't provide that.
 */
const styles = StyleSheet.create({
  tall: { height: "92%" },
  head: { ...row, gap: SV_SPACE[3], padding: SV_SPACE[4], paddingBottom: SV_SPACE[2] },
  fill: { flex: 1 },
  body: { gap: SV_SPACE[4], padding: SV_SPACE[4], paddingTop: SV_SPACE[2] },
});
