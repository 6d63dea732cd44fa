import { rialsText } from "../../../../lib/money";
import { getSVTheme, SVButton, SVExternalLinkValue, SVNotice } from "../../../../ui";
import { formatSmmNumber } from "../formats";
import { UNCONFIRMED } from "../ordering/placing";
import type { SmmQuote } from "../ordering/quote";
import type { SmmOrdering } from "../ordering/useSmmOrdering";
import { Info, Primary, Row, SheetHead, Summary } from "./sheetParts";

interface QuoteViewProps {
  isDarkMode: boolean;
  quote: SmmQuote;
  ordering: SmmOrdering;
}

/** Shows the final price and asks to confirm it. */
export function QuoteView({ isDarkMode, quote, ordering }: QuoteViewProps) {
  const { busy, service, unconfirmed } = ordering;
  return (
    <>
      <SheetHead
        isDarkMode={isDarkMode}
        icon="shield-checkmark"
        color={getSVTheme(isDarkMode).colors.primary}
        title="تأكيد الطلب"
        subtitle={quote.serviceName || service?.name || ""}
      />
      <Summary isDarkMode={isDarkMode}>
        <Row isDarkMode={isDarkMode} label="الكمية" value={formatSmmNumber(quote.quantity)} />
        <Row isDarkMode={isDarkMode} label="الإجمالي" value={rialsText(quote.amountYER, 3)} strong />
      </Summary>
      <SVExternalLinkValue isDarkMode={isDarkMode} value={quote.link} />
      {unconfirmed ? (
        <SVNotice isDarkMode={isDarkMode} tone="warning" title={UNCONFIRMED} text={unconfirmed} />
      ) : (
        <Info isDarkMode={isDarkMode} text="راجع الرابط والكمية قبل التأكيد." icon="shield-checkmark" />
      )}
      <Primary
        isDarkMode={isDarkMode}
        title="تأكيد وتنفيذ"
        icon="checkmark-circle"
        loading={busy === "execute"}
        answers={quote.quoteId}
        onPress={ordering.execute}
      />
      <SVButton
        isDarkMode={isDarkMode}
        variant="ghost"
        title="تعديل البيانات"
        answers={quote.quoteId}
        disabled={busy !== ""}
        onPress={ordering.dropQuote}
      />
    </>
  );
}
