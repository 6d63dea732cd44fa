/*
 * Shows both stages of an order in one dialog: first the price with a button to execute it, then
 * the outcome with its message and reference. The stage is not stored but derived from whether the
 * quote has an outcome, so the caller moves the dialog on by passing an execution record in place
 * of the quote. Presses go back through onExecute and onClose, and executing marks the time in
 * between.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { pickOperationReference } from "../../../../services/operations/references";
import {
  makeStyles,
  ON_FILL,
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVNotice,
  SVSafeModal,
  SVText,
  useSVTheme,
  type SVIconName,
} from "../../../../ui";
import {
  isPayable,
  quotedPrice,
  type DigitalExecutionRecord,
  type DigitalQuote,
} from "../quote/digitalQuote";
import type { Topup } from "../quote/quoteFlow";
import { QuoteRow } from "./QuoteRow";

interface DigitalQuoteConfirmModalProps {
  /**
   * What separates the two types here is the outcome: it is undefined as long as there is only a
   * price.
   */
  quote: DigitalQuote | DigitalExecutionRecord;
  topup: Topup;
  executing: boolean;
  onExecute: () => void;
  onClose: () => void;
}

interface Phase {
  /**
   * Also the key under which the badge looks up its color in the theme, so a new tone must exist
   * there too.
   */
  tone: "warning" | "primary" | "success" | "danger";
  icon: SVIconName;
  title: string;
}

const PRICE: Phase = { tone: "primary", icon: "receipt-outline", title: "تأكيد العملية" };

/**
 * Typed as a Record over the outcomes, so a newly added outcome does not compile until it has an
 * entry here.
 */
const OUTCOMES: Record<DigitalExecutionRecord["outcome"], Phase> = {
  pending: { tone: "warning", icon: "time-outline", title: "الطلب قيد المتابعة" },
  success: { tone: "success", icon: "checkmark-circle", title: "نتيجة الطلب" },
  failed: { tone: "danger", icon: "alert-circle-outline", title: "نتيجة الطلب" },
};

/**
 * Keeps the tone and icon of a pending order, and only the title differs.
 */
const REFUSED: Phase = { ...OUTCOMES.pending, title: "لم تتأكد النتيجة" };

/**
 * The order of the tests matters. A missing outcome means the price stage, and after that refused
 * comes before the outcome's own entry: a refused record gets the warning look whatever its
 * outcome is.
 */
function phaseOf(quote: DigitalQuote | DigitalExecutionRecord): Phase {
  if (!quote.outcome) return PRICE;
  return quote.refused ? REFUSED : OUTCOMES[quote.outcome];
}

/** Shows the price to be confirmed, then the outcome. */
export function DigitalQuoteConfirmModal({
  quote,
  topup,
  executing,
  onExecute,
  onClose,
}: DigitalQuoteConfirmModalProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const { tone, icon, title } = phaseOf(quote);
  const isOver = quote.outcome !== undefined;
  const price = quotedPrice(quote);
  // Stands for what is on display: the outcome if there is one, otherwise the id of the quote,
  // otherwise plain true. The dialog and its buttons must get the same value, and it changes when
  // an outcome replaces the price.
  const mustHaveSeen = quote.outcome ?? (text(quote.quoteId) || true);
  const message = text(quote.resultMessage);
  const { playerName } = topup;
  // Before an outcome the price row is present in any case, with "---" for a price that is not
  // above zero; afterwards it appears only for a positive price. The part below has three forms:
  // message and reference once there is an outcome, the execute button for a payable quote, and
  // otherwise a notice, which leaves only the way back.
  return (
    <SVSafeModal
      label={title}
      visible
      presentation="center"
      animationType="fade"
      keyboardAware={false}
      onRequestClose={onClose}
      mustHaveSeen={mustHaveSeen}
      testID="digital-quote-confirm"
    >
      <ScrollView bounces={false} showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <View style={[styles.badge, { backgroundColor: colors[tone] }]}>
          <SVIcon name={icon} size={28} color={ON_FILL} />
        </View>
        <SVText type="title" align="center" role="heading" aria-live="polite">
          {title}
        </SVText>
        <View style={styles.rows}>
          <QuoteRow label="الخدمة" value={topup.title} />
          <QuoteRow label="الفئة" value={topup.productTitle} />
          {topup.customer.map(({ key, label, value }) =>
            // The verified name is shown in the next row.
            value === playerName ? null : <QuoteRow key={key} label={label} value={value} />,
          )}
          {playerName ? <QuoteRow label="اللاعب" value={playerName} /> : null}
          {price > 0 || !isOver ? (
            <QuoteRow label="السعر النهائي" value={price > 0 ? rialsText(price, 3) : "---"} isPrice />
          ) : null}
        </View>
        {isOver ? (
          <>
            {message ? (
              <SVText align="center" aria-live="polite" style={styles.message}>
                {message}
              </SVText>
            ) : null}
            <SVCopyValue compact label="مرجع العملية" value={pickOperationReference(quote)} />
          </>
        ) : isPayable(quote) ? (
          <SVButton
            variant="success"
            title="تأكيد التنفيذ"
            icon="checkmark-circle-outline"
            loading={executing}
            mustHaveSeen={mustHaveSeen}
            onPress={onExecute}
          />
        ) : (
          <SVNotice
            tone="warning"
            text="لم يصل سعر نهائي لهذا الطلب، فلا يمكن تنفيذه. ارجع واطلب السعر مرة أخرى."
          />
        )}
        <SVButton
          variant="secondary"
          title={isOver ? "تم" : "رجوع"}
          disabled={executing}
          mustHaveSeen={mustHaveSeen}
          onPress={onClose}
        />
      </ScrollView>
    </SVSafeModal>
  );
}

const useStyles = makeStyles(({ colors, radius }) =>
  StyleSheet.create({
    content: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
    badge: {
      alignSelf: "center",
      width: 58,
      height: 58,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.lg,
    },
    rows: { gap: SV_SPACE[2] },
    message: {
      padding: SV_SPACE[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      fontWeight: "800",
    },
  }),
);
