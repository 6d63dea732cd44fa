/*
 * Draws the second step of a transfer, where the user checks the recipient and the amount before
 * confirming. What it shows comes from the server's preview, and the typed recipient only fills in
 * for a missing account number. Confirming and editing are left to the caller.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { positiveNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { makeStyles, row, SVButton, SVIcon, SVLiveRegion, SVText, useSVTheme } from "../../../ui";
import { formatMoney } from "../formats";
import { StepHeading } from "./StepHeading";
import { recipientName, type TransferPreview } from "./transferState";

interface TransferReviewProps {
  preview: TransferPreview;
  /** As typed, for a server that doesn't name the recipient. */
  recipientText: string;
  /**
   * Shows the confirm button as loading and disables editing, so the preview can't be left while a
   * request runs.
   */
  busy: boolean;
  onConfirm: () => void;
  onEdit: () => void;
}

/**
 * Both buttons take `intentToken` as `mustHaveSeen`, which ties them to this preview and not just
 * to the screen.
 */
export function TransferReview({ preview, recipientText, busy, onConfirm, onEdit }: TransferReviewProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  // `firstText` below takes this id if the preview has one, and otherwise the typed recipient.
  const { id } = asRecord(preview.recipient);
  // The same text is shown and tested, so confirming is possible only if the amount on the screen
  // is a positive number. The test removes all the grouping commas first: "1,500" is read as 1500,
  // while "0" keeps the button disabled.
  const amount = formatMoney(preview.amount);
  return (
    <>
      <StepHeading step="02 / 02" title="مراجعة التحويل" />
      <SVLiveRegion style={styles.facts}>
        <View style={styles.recipient}>
          <View style={styles.avatar}>
            <SVIcon name="person-outline" size={22} color={colors.primary} />
          </View>
          <View style={styles.names}>
            <SVText type="section">{recipientName(preview)}</SVText>
            <SVText color="textSecondary">{`حساب رقم ${bidiLtr(firstText(id, recipientText))}`}</SVText>
          </View>
        </View>
        <SVText type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {withUnit(amount, "ريال")}
        </SVText>
      </SVLiveRegion>
      <SVText color="textSecondary" align="center">
        تأكد من المستلم والمبلغ قبل التأكيد.
      </SVText>
      <SVButton
        title="تأكيد التحويل"
        icon="checkmark-outline"
        loading={busy}
        disabled={!positiveNumber(amount.replaceAll(",", ""))}
        mustHaveSeen={preview.intentToken}
        onPress={onConfirm}
      />
      <SVButton
        compact
        variant="ghost"
        title="تعديل"
        mustHaveSeen={preview.intentToken}
        disabled={busy}
        onPress={onEdit}
      />
    </>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets a long name wrap beside the avatar instead of widening the
 * row.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    facts: { gap: space[4] },
    recipient: {
      ...row,
      gap: space[3],
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    avatar: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
      backgroundColor: colors.primarySoft,
    },
    names: { flex: 1, minWidth: 0 },
  }),
);
