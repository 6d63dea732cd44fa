/*
 * Draws the card that tells how a payment stands: the outcome in a live region, then the facts,
 * then the actions passed as children. `fundingOutcome` picks the title, detail, icon and colour,
 * and is also asked when there is no payment, so the card can stand while the server's record is
 * awaited. Once the record is there, `PaymentFacts` takes the place of the requested amount. The
 * main screen and the history's detail sheet share this card, but only the main screen passes the
 * flags for confirming and for another phone.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import {
  makeStyles,
  SVCopyValue,
  SVIcon,
  SVLabelledValue,
  SVLiveRegion,
  SVNotice,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { formatDateTime } from "../formats";
import { fundingOutcome, fundingReference } from "./outcome";
import { isPaymentFinal } from "./paymentRules";
import type { FundingPayment } from "./serverRecords";

interface FundingReceiptProps {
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

const STARTED_ELSEWHERE = "يبدو أن هذا الدفع بدأ على جهاز آخر في حسابك.";
/**
 * Quotes the title of the button in `PaymentActions`, so the two texts must change together.
 */
const NOT_YOURS = "إن لم تدفع بعد من هذا الهاتف، فاضغط «شحن جديد».";

export function FundingReceipt(props: FundingReceiptProps) {
  const { payment, requestedAmount, confirming = false, startedElsewhere, children } = props;
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { title, detail, icon, tone } = fundingOutcome(payment, confirming);
  // A final payment begun on another phone gets a warning with the hint about a new top-up; before
  // that, a plain notice is shown.
  const isOver = isPaymentFinal(payment);
  return (
    <SVSurface bordered style={styles.card}>
      <SVLiveRegion style={styles.outcome}>
        <View style={styles.circle}>
          <SVIcon name={icon} size={34} color={colors[tone]} />
        </View>
        <SVText type="title" align="center">
          {title}
        </SVText>
        {detail ? (
          <SVText color="textSecondary" align="center">
            {detail}
          </SVText>
        ) : null}
        {startedElsewhere ? (
          <SVNotice
            tone={isOver ? "warning" : "info"}
            text={isOver ? `${STARTED_ELSEWHERE} ${NOT_YOURS}` : STARTED_ELSEWHERE}
            style={styles.notice}
          />
        ) : null}
      </SVLiveRegion>
      {payment ? (
        <PaymentFacts payment={payment} />
      ) : requestedAmount ? (
        <SVText type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(requestedAmount, 3)}
        </SVText>
      ) : null}
      {children}
    </SVSurface>
  );
}

/**
 * Needs the server's record. The time is left out when it is missing, while the amount and the
 * reference are passed on in either case.
 */
function PaymentFacts({ payment }: { payment: FundingPayment }) {
  const styles = useStyles();
  // `balanceAfter` is shown only for a credited payment outside test mode. It is compared with
  // undefined, not tested for truth, so a balance of 0 would still be written.
  const { amount, createdAt, credited, mode, balanceAfter } = payment;
  return (
    <View style={styles.facts}>
      <SVText type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
        {rialsText(amount, 3)}
      </SVText>
      {createdAt ? (
        <SVText type="label" color="textMuted" align="center" ltr>
          {formatDateTime(createdAt)}
        </SVText>
      ) : null}
      <SVCopyValue prominent label="رقم العملية" value={fundingReference(payment)} />
      {credited && mode !== "test" && balanceAfter !== undefined ? (
        <SVLabelledValue
          label="الرصيد بعد الشحن"
          labelColor="textSecondary"
          value={rialsText(balanceAfter, 3)}
          inRow
          type="section"
        />
      ) : null}
    </View>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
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
  }),
);
