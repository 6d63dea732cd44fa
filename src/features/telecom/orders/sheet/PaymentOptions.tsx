/*
 * Offers the ways to pay as switches that keep no state: each change goes to the sheet, whose new
 * values come back as props. Paying from the line's balance hides the credit switch, and choosing
 * credit opens the customer form.
 */
import { SVSurface, SVSwitchRow } from "../../../../ui";
import { CreditSaleForm } from "../credit/CreditSaleForm";
import type { OrderSheet } from "./useOrderSheet";

/** Who pays: the wallet, the line's own balance, or later the customer. */
export function PaymentOptions({ sheet }: { sheet: OrderSheet }) {
  // While an order is being sent, both switches and the form are locked. The line's balance also
  // can't be switched while the north route is active.
  const { credit, isExecuting, isPaidFromSim } = sheet;
  return (
    <>
      <SVSurface bordered>
        {sheet.order.isSimPaymentOffered ? (
          <SVSwitchRow
            title="من رصيد الشريحة"
            icon="phone-portrait-outline"
            value={isPaidFromSim}
            onValueChange={sheet.togglePayFromMobile}
            disabled={isExecuting || sheet.isNorthActive}
          />
        ) : null}
        {isPaidFromSim ? null : (
          <SVSwitchRow
            title="تسجيل آجل"
            icon="book-outline"
            value={credit.isOnCredit}
            onValueChange={sheet.toggleDebt}
            disabled={isExecuting}
          />
        )}
      </SVSurface>
      {credit.isOnCredit ? <CreditSaleForm credit={credit} isLocked={isExecuting} /> : null}
    </>
  );
}
