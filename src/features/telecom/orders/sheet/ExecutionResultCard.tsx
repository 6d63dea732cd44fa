/*
 * Turns an execution result into a card: the result's type picks the icon, the colours and the
 * test ID, and the remaining fields decide which parts appear. The card keeps no state of its own.
 * Both buttons only call back to the parent, which decides what follows.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import {
  row,
  SV_RADIUS,
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVIcon,
  type SVIconName,
  SVLiveRegion,
  SVSurface,
  SVText,
  type SVTone,
  toneColors,
  useSVTheme,
} from "../../../../ui";
import { markedPhone } from "../../numbers/phoneDisplay";
import type { TelecomExecutionResult } from "../executionResult";
import { ResultDetail } from "../ResultDetail";

/**
 * Typed as a Record over the result types, so a new type doesn't compile until it has a look here.
 * Failed and blocked share the danger tone and differ by icon alone.
 */
const LOOKS: Record<TelecomExecutionResult["type"], { icon: SVIconName; tone: SVTone }> = {
  success: { icon: "checkmark-circle", tone: "success" },
  pending: { icon: "time", tone: "warning" },
  failed: { icon: "close-circle", tone: "danger" },
  blocked: { icon: "lock-closed", tone: "danger" },
};

interface ExecutionResultCardProps {
  result: TelecomExecutionResult;
  /** Whom the order was for. */
  phone: string;
  onDismiss: () => void;
  onRetry: () => void;
}

export function ExecutionResultCard({ result, phone, onDismiss, onRetry }: ExecutionResultCardProps) {
  // A missing amount counts as 0 and hides its row. The details box needs a reference or an amount
  // above 0: a reference alone shows it without the amount row, while a phone number alone doesn't
  // bring it up.
  const { title, message, operationRef, amount = 0, canRetry } = result;
  const { icon, tone } = LOOKS[result.type];
  const { strong, soft } = toneColors(tone, useSVTheme().colors);
  // Where a retry is offered, that button is the primary one and the closing button steps back to
  // secondary; otherwise closing is primary.
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.card} testID={`order-${result.type}`}>
      <View style={[styles.icon, { backgroundColor: soft }]}>
        <SVIcon name={icon} size={38} color={strong} />
      </View>
      <SVLiveRegion style={styles.texts}>
        <SVText type="title" align="center">
          {title}
        </SVText>
        <SVText color="textSecondary" align="center">
          {message}
        </SVText>
      </SVLiveRegion>
      {operationRef || amount > 0 ? (
        <SVSurface variant="subtle" bordered style={styles.details}>
          {phone ? <ResultDetail label="الرقم" value={markedPhone(phone)} /> : null}
          {amount > 0 ? <ResultDetail label="المبلغ" value={rialsText(amount, 2)} /> : null}
          <SVCopyValue value={operationRef} label="المرجع" prominent />
        </SVSurface>
      ) : null}
      <View style={styles.buttons}>
        {canRetry ? (
          <SVButton title="إعادة المحاولة" mustHaveSeen onPress={onRetry} style={styles.button} />
        ) : null}
        <SVButton
          title="تم"
          variant={canRetry ? "secondary" : "primary"}
          mustHaveSeen
          onPress={onDismiss}
          style={styles.button}
        />
      </View>
    </ScrollView>
  );
}

/**
 * These styles use fixed spacing constants and can be built once; the colours depend on the theme
 * and the result, so they are set inline above.
 */
const styles = StyleSheet.create({
  scroll: { flexShrink: 1, flexGrow: 0 },
  card: {
    gap: SV_SPACE[4],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[6],
    paddingBottom: SV_SPACE[2],
  },
  icon: { alignSelf: "center", padding: SV_SPACE[3], borderRadius: SV_RADIUS.pill },
  texts: { gap: SV_SPACE[1] },
  details: { gap: SV_SPACE[1], paddingHorizontal: SV_SPACE[4], paddingVertical: SV_SPACE[2] },
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});
