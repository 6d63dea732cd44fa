/*
 * Asks the user to confirm a quote before it is paid. Link, quantity and price are taken from the
 * quote and not from the form, so the user confirms what was priced. `execute` places the order,
 * and `dropQuote` leads back to the form.
 */
import { rialsText } from "../../../../lib/money";
import { SVButton, SVExternalLinkValue, SVNotice, useSVTheme } from "../../../../ui";
import { formatSmmNumber } from "../formats";
import { UNCONFIRMED } from "../ordering/placeSmmOrder";
import type { SmmQuote } from "../ordering/quote";
import type { SmmOrdering } from "../ordering/useSmmOrdering";
import { Info, Primary, Row, SheetHead, Summary } from "./sheetParts";

interface QuoteViewProps {
  quote: SmmQuote;
  ordering: SmmOrdering;
}

/** Shows the final price and asks to confirm it. */
export function QuoteView({ quote, ordering }: QuoteViewProps) {
  const { colors } = useSVTheme();
  const { busy, service, unconfirmed } = ordering;
  // A non-empty `unconfirmed` replaces the usual hint with a warning, while the confirm button
  // remains. The edit button is disabled during any action, even a refresh, which is stricter than
  // `isActing`.
  return (
    <>
      <SheetHead
        icon="shield-checkmark"
        color={colors.primary}
        title="تأكيد الطلب"
        subtitle={quote.serviceName || service?.name || ""}
      />
      <Summary>
        <Row label="الكمية" value={formatSmmNumber(quote.quantity)} />
        <Row label="الإجمالي" value={rialsText(quote.amountYER, 3)} strong />
      </Summary>
      <SVExternalLinkValue value={quote.link} />
      {unconfirmed ? (
        <SVNotice tone="warning" title={UNCONFIRMED} text={unconfirmed} />
      ) : (
        <Info text="راجع الرابط والكمية قبل التأكيد." icon="shield-checkmark" />
      )}
      <Primary
        title="تأكيد وتنفيذ"
        icon="checkmark-circle"
        loading={busy === "execute"}
        mustHaveSeen={quote.quoteId}
        onPress={ordering.execute}
      />
      <SVButton
        variant="ghost"
        title="تعديل البيانات"
        mustHaveSeen={quote.quoteId}
        disabled={busy !== ""}
        onPress={ordering.dropQuote}
      />
    </>
  );
}
