import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import {
  getSVTheme,
  row,
  SVCopyValue,
  SVIcon,
  SVLiveRegion,
  SVNotice,
  SVReadTogether,
  SVSurface,
  SVText,
  themedStyles,
} from "../../../ui";
import { formatDateTime } from "../formats";
import { fundingOutcome, fundingReference } from "./outcome";
import { isPaymentFinal } from "./paymentRules";
import type { FundingPayment } from "./serverRecords";

interface FundingReceiptProps {
  isDarkMode: boolean;
  payment: FundingPayment | null;
  /** Shown until the server has sent the payment. */
  requestedAmount?: string;
  /** The checks after the checkout's return are running for this payment. */
  confirming?: boolean;
  /** Another phone of the account began the payment. */
  startedElsewhere?: boolean;
  /** What can be done now. */
  children?: ReactNode;
}

const STARTED_ELSEWHERE = "يبدو أن هذا الدفع بدأ على جهاز آخر لحسابك.";
const NOT_YOURS = "إن لم تدفع بعد من هذا الهاتف، فاضغط «شحن جديد».";

export function FundingReceipt(props: FundingReceiptProps) {
  const { isDarkMode, payment, requestedAmount, confirming = false, startedElsewhere, children } = props;
  const styles = stylesOf(isDarkMode);
  const { title, detail, icon, tone } = fundingOutcome(payment, confirming);
  const isOver = isPaymentFinal(payment);
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <SVLiveRegion style={styles.outcome}>
        <View style={styles.circle}>
          <SVIcon name={icon} size={34} color={getSVTheme(isDarkMode).colors[tone]} />
        </View>
        <SVText isDarkMode={isDarkMode} type="title" align="center">
          {title}
        </SVText>
        {detail ? (
          <SVText isDarkMode={isDarkMode} color="textSecondary" align="center">
            {detail}
          </SVText>
        ) : null}
        {startedElsewhere ? (
          <SVNotice
            isDarkMode={isDarkMode}
            tone={isOver ? "warning" : "info"}
            text={isOver ? `${STARTED_ELSEWHERE} ${NOT_YOURS}` : STARTED_ELSEWHERE}
            style={styles.notice}
          />
        ) : null}
      </SVLiveRegion>
      {payment ? (
        <PaymentFacts isDarkMode={isDarkMode} payment={payment} />
      ) : requestedAmount ? (
        <SVText isDarkMode={isDarkMode} type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(requestedAmount, 3)}
        </SVText>
      ) : null}
      {children}
    </SVSurface>
  );
}

function PaymentFacts({ isDarkMode, payment }: { isDarkMode: boolean; payment: FundingPayment }) {
  const styles = stylesOf(isDarkMode);
  const { amount, createdAt, credited, mode, balanceAfter } = payment;
  return (
    <View style={styles.facts}>
      <SVText isDarkMode={isDarkMode} type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
        {rialsText(amount, 3)}
      </SVText>
      {createdAt ? (
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" align="center" ltr>
          {formatDateTime(createdAt)}
        </SVText>
      ) : null}
      <SVCopyValue isDarkMode={isDarkMode} prominent label="رقم العملية" value={fundingReference(payment)} />
      {credited && mode !== "test" && balanceAfter !== undefined ? (
        <SVReadTogether style={styles.balance}>
          <SVText isDarkMode={isDarkMode} color="textSecondary">
            الرصيد بعد الشحن
          </SVText>
          <SVText isDarkMode={isDarkMode} type="section">
            {rialsText(balanceAfter, 3)}
          </SVText>
        </SVReadTogether>
      ) : null}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[4] },
    outcome: { gap: space[1] },
    notice: { marginTop: space[2] },
    circle: {
      width: 64,
      height: 64,
      alignSelf: "center",
      alignItems: "center",
      justifyContent: "center",
      marginBottom: space[2],
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
    },
    facts: { gap: space[2] },
    balance: { ...row, justifyContent: "space-between", gap: space[3] },
  }),
);
