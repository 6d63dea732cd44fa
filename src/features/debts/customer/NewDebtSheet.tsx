/*
 * Puts the manual debt form into a sheet of its own. No customer name is passed, which is what
 * makes the form ask for one. The sheet has no state and uses `isWriting` only to stay open during
 * a write.
 */
import { ScrollView, StyleSheet } from "react-native";
import { SV_SPACE, SVSafeModal, SVSheetHead } from "../../../ui";
import { ManualDebtForm } from "./ManualDebtForm";
import type { CustomerChanges } from "./useCustomerChanges";

interface NewDebtSheetProps {
  changes: CustomerChanges;
  onClose: () => void;
  onSaved: (customerName: string) => void;
}

/** Adds a debt of a customer who may not be in the book yet. */
export function NewDebtSheet({ changes, onClose, onSaved }: NewDebtSheetProps) {
  const { isWriting } = changes;
  // Used by the header and by the modal's close request. A saved debt does not pass through here:
  // what happens then is up to the caller's `onSaved`.
  const close = () => {
    if (!isWriting) onClose();
  };
  return (
    <SVSafeModal label="دين جديد" visible keyboardDismissFirst onRequestClose={close} testID="new-debt-sheet">
      <SVSheetHead title="دين جديد" disabled={isWriting} onClose={close} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        <ManualDebtForm changes={changes} onSaved={onSaved} />
      </ScrollView>
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
});
