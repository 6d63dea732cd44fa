/*
 * Shows one order at a time, from its form to its outcome. The outer component decides from the
 * modal configuration whether there is an order at all, and keys the inner one so that what its
 * hooks hold lives exactly as long as that order. The inner one gets a single sheet object from
 * the hook and hands it to the summary and the payment options, so they and the buttons show the
 * same amounts and flags. Once a result exists it takes the place of the form, and its retry and
 * dismissal go back to the hook.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import type { TelecomPolicy } from "../../../../services/telecom/policyDocument";
import { makeStyles, row, SVButton, SVSafeModal, SVSheetHead } from "../../../../ui";
import type { ModalConfig, OrderPhone, SetModalConfig, TelecomOrderDraft } from "../draft";
import { ExecutionResultCard } from "./ExecutionResultCard";
import { ExecutionWaitCard } from "./ExecutionWaitCard";
import { OrderSummary } from "./OrderSummary";
import { PaymentOptions } from "./PaymentOptions";
import { useOrderSheet } from "./useOrderSheet";

export interface ConfirmModalV3Props {
  modalConfig: ModalConfig;
  setModalConfig: SetModalConfig;
  /** The workspace's number, for an order that names none. */
  phoneData: OrderPhone;
  /** The line's account type, for an order that names none. */
  accountType?: string;
  telecomPolicy: TelecomPolicy;
  isNorthMode?: boolean;
  northExchangeRate: number;
  northEnabled?: boolean;
  /** Called when an order through the north has ended. */
  onNorthOperationSuccess?: () => void;
  onNorthOperationFinish?: () => void;
  executionLocked?: boolean;
}

/** The sheet in which every order of the workspace is confirmed and sent, and its outcome is shown. */
export function ConfirmModalV3(props: ConfirmModalV3Props) {
  // This is the configuration's own phoneData, not the prop of that name, so the key below follows
  // the number of the opened order. Package "p1" for 771234500 gives the key "p1:771234500";
  // without a number the key ends in "undefined" and still stays the same between renders.
  const { visible, pkg, phoneData } = props.modalConfig;
  // Returning null unmounts the form, so state held in its hooks is dropped on closing and the
  // next opening starts afresh.
  if (!visible || !pkg) return null;
  // Another package or number is a new order, so the form is reset. A new price doesn't reset it.
  return <OrderSheet key={`${pkg.offerId}:${phoneData?.phone}`} {...props} draft={pkg} />;
}

/**
 * The draft is the package after the null check above, passed anew on each render, which is how a
 * new price gets in without a remount.
 */
function OrderSheet({ draft, ...props }: ConfirmModalV3Props & { draft: TelecomOrderDraft }) {
  const styles = useStyles();
  const sheet = useOrderSheet(props, draft);
  // The result also decides what a close request means: before there is one it closes the form,
  // afterwards it dismisses the outcome.
  const { isExecuting, result } = sheet;

  return (
    <SVSafeModal
      label="تأكيد العملية"
      visible
      dismissOnBackdrop={false}
      onRequestClose={result ? sheet.dismissResult : sheet.closeModal}
      mustHaveSeen={result?.title}
      testID="order-sheet"
    >
      {result ? (
        <ExecutionResultCard
          result={result}
          phone={sheet.order.phone}
          onDismiss={sheet.dismissResult}
          onRetry={sheet.retry}
        />
      ) : (
        <>
          <SVSheetHead title="تأكيد العملية" disabled={isExecuting} mustHaveSeen onClose={sheet.closeModal} />
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.body}
            contentContainerStyle={styles.content}
          >
            <OrderSummary sheet={sheet} />
            <PaymentOptions sheet={sheet} />
          </ScrollView>
          <View style={styles.footer}>
            <SVButton
              title="تنفيذ"
              loading={isExecuting}
              mustHaveSeen={`${sheet.chargedAmount}`}
              onPress={() => sheet.handleExecute()}
              style={styles.execute}
            />
            <SVButton
              title="إلغاء"
              variant="secondary"
              mustHaveSeen
              disabled={isExecuting}
              onPress={sheet.closeModal}
              style={styles.cancel}
            />
          </View>
          {isExecuting ? <ExecutionWaitCard /> : null}
        </>
      )}
    </SVSafeModal>
  );
}

/**
 * The body may shrink but not grow, so a short form keeps the sheet low while a long one scrolls
 * with the buttons still in view. With 300 points left beside the gap, the execute button takes
 * 200 and the cancel button 100.
 */
const useStyles = makeStyles(({ space }) =>
  StyleSheet.create({
    body: { flexShrink: 1, flexGrow: 0 },
    content: { gap: space[3], paddingHorizontal: space.page, paddingBottom: space[3] },
    footer: { ...row, gap: space[2], paddingHorizontal: space.page, paddingVertical: space[2] },
    execute: { flex: 2 },
    cancel: { flex: 1 },
  }),
);
