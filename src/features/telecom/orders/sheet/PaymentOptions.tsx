import { SVSurface, SVSwitchRow } from "../../../../ui";
import { CreditSaleForm } from "../credit/CreditSaleForm";
import type { OrderSheet } from "./useOrderSheet";

/** Who pays: the wallet, the line's own balance, or later the customer. */
export function PaymentOptions({ isDarkMode, sheet }: { isDarkMode: boolean; sheet: OrderSheet }) {
  const { credit, isExecuting, isPaidFromSim } = sheet;
  return (
    <>
      <SVSurface isDarkMode={isDarkMode} bordered>
        {sheet.order.isSimPaymentOffered ? (
          <SVSwitchRow
            isDarkMode={isDarkMode}
            title="من رصيد الشريحة"
            icon="phone-portrait-outline"
            value={isPaidFromSim}
            onValueChange={sheet.togglePayFromMobile}
            disabled={isExecuting || sheet.isNorthActive}
          />
        ) : null}
        {isPaidFromSim ? null : (
          <SVSwitchRow
            isDarkMode={isDarkMode}
            title="تسجيل آجل"
            icon="book-outline"
            value={credit.isOnCredit}
            onValueChange={sheet.toggleDebt}
            disabled={isExecuting}
          />
        )}
      </SVSurface>
      {credit.isOnCredit ? (
        <CreditSaleForm isDarkMode={isDarkMode} credit={credit} isLocked={isExecuting} />
      ) : null}
    </>
  );
}
