/*
 * Maps each wallet route name to the screen that CryptoFlow draws for it and to the texts that
 * CryptoRouteFeedback shows before it.
 */
import type { ComponentType } from "react";
import { CryptoDepositScreen } from "../deposit/CryptoDepositScreen";
import { CryptoFxScreen } from "../exchange/CryptoFxScreen";
import { CryptoHomeScreen } from "../home/CryptoHomeScreen";
import { CryptoOperationDetailsScreen } from "../operations/CryptoOperationDetailsScreen";
import { CryptoOperationsScreen } from "../operations/CryptoOperationsScreen";
import { CryptoSendScreen } from "../send/CryptoSendScreen";
import type { CryptoRouteName, CryptoScreenProps } from "./cryptoFlow";

interface CryptoRoute {
  /**
   * The screens share one props type, so CryptoFlow can render whichever is on top in the same
   * way. Values in params are unknown, so a screen must check what it reads from them.
   */
  screen: ComponentType<CryptoScreenProps>;
  /** The text of the loading card, which shows while the screen is being built. */
  title: string;
  /**
   * Used twice while loading: in the header and beside the spinner.
   */
  subtitle: string;
}

/**
 * The Record type turns a name without an entry into a compile error. The titles of home, deposit
 * and fx repeat those that the screens give to CryptoPage; change them together, or the heading
 * changes when the card gives way to the screen.
 */
export const CRYPTO_ROUTES: Readonly<Record<CryptoRouteName, CryptoRoute>> = {
  home: { screen: CryptoHomeScreen, title: "المحفظة الرقمية", subtitle: "الرصيد والعمليات" },
  deposit: { screen: CryptoDepositScreen, title: "إيداع دولار", subtitle: "العملات والشبكات المتاحة" },
  fx: { screen: CryptoFxScreen, title: "مصارفة الرصيد", subtitle: "الأرصدة وأسعار التحويل" },
  send: { screen: CryptoSendScreen, title: "إرسال عملة رقمية", subtitle: "العملة والشبكة والمبلغ" },
  operations: {
    screen: CryptoOperationsScreen,
    title: "سجل العمليات",
    subtitle: "التحويلات والحالات السابقة",
  },
  details: {
    screen: CryptoOperationDetailsScreen,
    title: "تفاصيل العملية",
    subtitle: "الحالة والمرجع والتفاصيل",
  },
};
