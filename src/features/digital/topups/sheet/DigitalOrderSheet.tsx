/*
 * Draws an order form in a modal and, once a price has arrived, a second modal to confirm it. The
 * service supplies the fields, products and mode, while useDigitalOrder holds what the user enters
 * and everything about the price. Input goes up through updateField, selectProduct and
 * requestQuote, and comes back down as values, product, quoteError and quote. The confirm modal is
 * a sibling of the form's modal, so the form stays mounted with its entries while the price is
 * being confirmed.
 */
import { useRef } from "react";
import { StyleSheet, type ScrollView } from "react-native";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { SV_SPACE, SVKeyboardForm, SVSafeModal, SVSheetHead, useScrollToEnd } from "../../../../ui";
import { DigitalFieldRenderer } from "../cards/DigitalFieldRenderer";
import { DigitalProductPicker } from "../cards/DigitalProductPicker";
import { DigitalQuoteActionCard } from "../cards/DigitalQuoteActionCard";
import { DigitalQuoteConfirmModal } from "../cards/DigitalQuoteConfirmModal";
import { ServiceDetailHero } from "../cards/ServiceDetailHero";
import type { DigitalService } from "../service";
import { PlayerCheck } from "./PlayerCheck";
import { useDigitalOrder } from "./useDigitalOrder";

interface DigitalOrderSheetProps {
  service: DigitalService;
  onClose: () => void;
}

/**
 * Looked up by the service's mode, so a further mode needs an entry here with the same three
 * texts.
 */
const TEXTS = {
  game: { title: "اللعبة", fields: "بيانات اللاعب", products: "فئات الشحن" },
  chat: { title: "الخدمة", fields: "بيانات الحساب", products: "فئات الخدمة" },
};

/** The form of a top-up: the player or account, the product and the price. */
export function DigitalOrderSheet({ service, onClose }: DigitalOrderSheetProps) {
  const { mode, fields, products } = service;
  const texts = TEXTS[mode];
  // An empty title falls back as well, which ?? would not do.
  const title = service.title || texts.title;
  const order = useDigitalOrder(service);
  // The confirm modal needs both quote and topup. While either is missing, just the form is shown.
  const { quote, topup, quoteError, product } = order;
  const form = useRef<ScrollView>(null);
  // The ref is the one SVKeyboardForm gets as scrollRef. The product and the quote error are
  // passed in separate calls, so each is followed on its own.
  useScrollToEnd(form, product);
  useScrollToEnd(form, quoteError);

  // Shared by the head's button and the modal's own close request. If clearQuote returns false,
  // the sheet stays open and the keyboard is left alone, so the quote has to be dropped before the
  // parent is told to close.
  function close(): void {
    if (!order.clearQuote()) return;
    dismissKeyboard();
    onClose();
  }

  return (
    <>
      <SVSafeModal
        label={title}
        visible
        // The form makes room for the keyboard itself.
        keyboardAware={false}
        keyboardDismissFirst
        onRequestClose={close}
        contentStyle={styles.sheet}
        testID={`${mode}-order-sheet`}
      >
        <SVSheetHead centered title={title} onClose={close} />
        <SVKeyboardForm scrollRef={form} contentContainerStyle={styles.content}>
          {(onFieldFocus) => (
            <>
              <ServiceDetailHero service={service} />
              <DigitalFieldRenderer
                title={texts.fields}
                fields={fields}
                values={order.values}
                onChange={order.updateField}
                onFieldFocus={onFieldFocus}
              />
              {service.supportsPlayerCheck ? <PlayerCheck order={order} /> : null}
              <DigitalProductPicker
                title={texts.products}
                products={products}
                selectedProduct={product}
                onSelect={order.selectProduct}
              />
              <DigitalQuoteActionCard
                quoteError={quoteError}
                quoteLoading={order.quoteLoading}
                onPress={order.requestQuote}
              />
            </>
          )}
        </SVKeyboardForm>
      </SVSafeModal>
      {quote && topup ? (
        <DigitalQuoteConfirmModal
          quote={quote}
          topup={topup}
          executing={order.executing}
          onExecute={() => void order.executeQuote()}
          onClose={() => void order.clearQuote()}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  sheet: { height: "90%" },
  content: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
});
