/*
 * Shows the purchase in a modal dialog, with one view for each stage: packages, loading price,
 * price to confirm, open outcome and receipt. PurchaseDialog draws the frame with the title,
 * balance and error, and PhaseView picks the content by phase. Button presses go to the
 * controller, whose new state comes back through points and changes the view. Closing is left to
 * the caller's onClose, which also decides whether the purchase goes back to its start.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { formatNumber } from "../../../lib/numbers";
import {
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVLiveRegion,
  SVNotice,
  SVSafeModal,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../ui";
import { PackageForm, type PointsBuyer } from "./PackageForm";
import type { MusicPointsRecipient } from "./pointsReplies";
import type { MusicPoints } from "./useMusicPoints";

interface PurchaseDialogProps {
  points: MusicPoints;
  /**
   * Always the current one, even while the rest of the content is held back during the fade.
   */
  buyer: PointsBuyer;
  onBuyer: (buyer: PointsBuyer) => void;
  /**
   * Called by the modal's close request, the close button and the receipt's done button, so all
   * three end the same way.
   */
  onClose: () => void;
}

const TITLE = "نقاط الموسيقى";

/**
 * Visibility follows the live points, while the content comes from the held copy in shown.
 */
export function PurchaseDialog(props: PurchaseDialogProps) {
  const { points, buyer, onClose } = props;
  // While it fades out, the dialog still shows its last content.
  const [shown, setShown] = useState(points);
  // Setting state while rendering makes React render again at once, before the children, so old
  // content doesn't flash on opening. The second pass has the same props, so points equals shown
  // and the repeat ends. Once the dialog is closed, nothing more is copied.
  if (points.open && points !== shown) setShown(points);
  const { phase, error, catalog } = shown;
  // The card keeps its height while the price is loading, so that a second press on a package doesn't hit the backdrop.
  const [formHeight, setFormHeight] = useState(0);
  // Used in the "form" phase alone. In later phases the purchase may be a resumed one, which
  // needn't belong to the buyer entered now.
  const formTitle = buyer.isForCustomer ? "شحن نقاط لعميل" : "شراء نقاط";
  return (
    <SVSafeModal
      label={TITLE}
      visible={points.open}
      presentation="center"
      animationType="fade"
      keyboardDismissFirst
      onRequestClose={onClose}
      mustHaveSeen={phase}
      contentStyle={styles.card}
    >
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <View>
          <SVText type="title" role="heading">
            {phase === "form" ? formTitle : TITLE}
          </SVText>
          {catalog ? (
            <SVText type="label" color="textMuted">
              {`الرصيد ${pointsText(catalog.balance)}`}
            </SVText>
          ) : null}
        </View>
        {error ? <SVNotice tone="danger" text={error} /> : null}
        <View
          onLayout={({ nativeEvent }) => phase === "form" && setFormHeight(nativeEvent.layout.height)}
          style={phase === "quoting" && [styles.waiting, { minHeight: formHeight }]}
        >
          <PhaseView {...props} points={shown} />
        </View>
        <SVButton title="إغلاق" variant="ghost" mustHaveSeen={phase} onPress={onClose} />
      </ScrollView>
    </SVSafeModal>
  );
}

/**
 * Takes null too, because the balance in the catalogue may be unknown.
 */
const pointsText = (points: number | null) => `${formatNumber(points, 3)} نقطة`;

/**
 * Gets the held copy as points, not the live one. A view that needs a receipt or preview also
 * tests that it exists; otherwise the last line's form is drawn.
 */
function PhaseView(props: PurchaseDialogProps) {
  const { colors } = useSVTheme();
  const { points, buyer, onClose } = props;
  const { phase, busy, error, controller, catalog, preview, receipt, pending, selectedPackageId } = points;

  // The done button just closes. The panel's close then calls controller.back(), which deletes the
  // stored purchase, so the receipt stays recoverable until then.
  if (phase === "completed" && receipt) {
    return (
      <SVLiveRegion style={styles.view}>
        <SVText type="section" color="success" align="center">
          {`تم شحن ${pointsText(receipt.points)}`}
        </SVText>
        <Recipient recipient={receipt.recipient} />
        <SVCopyValue value={receipt.publicReference} />
        <SVButton title="تم" mustHaveSeen onPress={onClose} />
      </SVLiveRegion>
    );
  }
  if (phase === "quoting") {
    // Undefined if the catalogue was cleared while the price was loading, for example by a payment
    // elsewhere. The view then leaves out the package name.
    const selected = catalog?.packages.find(({ id }) => id === selectedPackageId);
    return (
      <SVLiveRegion style={styles.view}>
        <SVSpinner size="large" color={colors.primary} />
        <SVText align="center">
          {buyer.isForCustomer ? "جارٍ التحقق من العميل وتجهيز الباقة" : "جارٍ تجهيز الباقة"}
        </SVText>
        {selected ? (
          <SVText color="textSecondary" align="center">
            {selected.label}
          </SVText>
        ) : null}
      </SVLiveRegion>
    );
  }
  // Describes the purchase from pending, not from buyer. The summary is null when a restored
  // purchase has no matching open order, and then just the check button remains. For the account's
  // own purchase forWhom is missing, and filter(Boolean) drops it: "500 نقطة", undefined and a
  // price give two parts with one dot between them.
  if (phase === "pending") {
    return (
      <View style={styles.view}>
        <SVText type="section" align="center">
          جارٍ التحقق من نتيجة الشراء
        </SVText>
        {pending ? (
          <SVText color="textSecondary" align="center">
            {[pending.what, pending.forWhom && `حساب ${pending.forWhom}`, pending.price]
              .filter(Boolean)
              .join(" · ")}
          </SVText>
        ) : null}
        <SVButton
          title="فحص الحالة"
          mustHaveSeen={error}
          loading={busy}
          disabled={points.isCheckPaused}
          onPress={() => void controller.check()}
        />
      </View>
    );
  }
  // Confirming moves to the "pending" phase as soon as the request is about to be sent, so this
  // view can't send it twice. Editing is disabled while busy, since the controller would ignore
  // back() then.
  if (phase === "preview" && preview) {
    return (
      <View style={styles.view}>
        <SVText type="section" align="center">
          {pointsText(preview.points)}
        </SVText>
        <Recipient recipient={preview.recipient} />
        <SVText type="amount" color="primary" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(preview.amount, 3)}
        </SVText>
        <SVButton
          title="تأكيد الشراء"
          mustHaveSeen={preview.id}
          loading={busy}
          onPress={() => void controller.confirm()}
        />
        <SVButton
          title="تعديل"
          variant="ghost"
          mustHaveSeen={preview.id}
          disabled={busy}
          onPress={() => void controller.back()}
        />
      </View>
    );
  }
  // Also reached in the "loading" and "blocked" phases. The packages are then visible but
  // disabled, because PackageForm requires the "form" phase.
  return <PackageForm {...props} />;
}

interface RecipientProps {
  /** Null if the points are for the account itself. Comes from the server, as the purchase may be a resumed one. */
  recipient: MusicPointsRecipient | null;
}

function Recipient({ recipient }: RecipientProps) {
  // The account's own purchase has no recipient line.
  if (!recipient) return null;
  return (
    <SVText color="textSecondary" align="center">
      {`${recipient.name} · حساب ${recipient.id}`}
    </SVText>
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: 440 },
  content: { gap: SV_SPACE[3], padding: SV_SPACE[5], paddingBottom: SV_SPACE[3] },
  waiting: { justifyContent: "center" },
  view: { gap: SV_SPACE[3], paddingVertical: SV_SPACE[2] },
});
