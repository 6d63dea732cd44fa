/*
 * Shows the sheet in which a buyer fills in a product's fields, asks for the price and confirms
 * the purchase. The outer component decides whether there is a sheet at all, and the inner form
 * draws its content. Typed values go straight to the store, and the price, message or unresolved
 * payment that comes back from it decides which single button the form ends with.
 */
import { useEffect, useRef } from "react";
import { StyleSheet, type ScrollView } from "react-native";
import { withUnit } from "../../../lib/money";
import { text, toLatinDigits } from "../../../lib/text";
import {
  SV_SPACE,
  SVButton,
  SVKeyboardForm,
  SVLabelledValue,
  SVNotice,
  SVSafeModal,
  SVSheetHead,
  SVSurface,
  SVText,
  SVTextField,
} from "../../../ui";
import type { OzmoStoreItem } from "./catalog/catalog";
import { CustomField } from "./CustomField";
import { UNCONFIRMED } from "./ordering/messages";
import type { OzmoStoreBinding } from "./ordering/useOzmoStore";

/**
 * The form adds a `product` to these props, since the sheet has already ruled out a null selection
 * and the form needn't check again.
 */
interface ProductSheetProps {
  store: OzmoStoreBinding;
}

export function ProductSheet({ store }: ProductSheetProps) {
  const { selected, isSheetOpen, busy, message } = store;
  // Returning here unmounts the form, which also cancels its pending scroll. The form's hooks live
  // in their own component, so this early return can't change the order of hooks.
  if (!isSheetOpen || !selected) return null;
  return (
    <SVSafeModal
      label={selected.name}
      visible
      // The form makes room for the keyboard itself.
      keyboardAware={false}
      keyboardDismissFirst
      onRequestClose={store.closeService}
      mustHaveSeen={message}
      contentStyle={styles.sheet}
      testID="store-sheet"
    >
      <SVSheetHead
        title={selected.name}
        mustHaveSeen={message}
        disabled={busy === "quote" || busy === "pay"}
        onClose={store.closeService}
      />
      <ProductForm store={store} product={selected} />
    </SVSafeModal>
  );
}

/** The product's fields, its price and the payment. */
function ProductForm({ store, product }: ProductSheetProps & { product: OzmoStoreItem }) {
  // `uncertain` is looked at before `quote`: while an earlier payment is unresolved, the form
  // offers only the check of that order, even if a price is at hand. With neither, it offers to
  // fetch a price.
  const { fields, quantity, busy, message, quote, uncertain } = store;
  const scrollView = useRef<ScrollView>(null);
  // Fields are editable only at rest, so what the buyer typed can't change while a price, a
  // payment or a check is under way.
  const isIdle = busy === "";

  // Price, notice and buttons sit below the fields, so a long form could hide them. A new quote or
  // message therefore scrolls the form to its end.
  useEffect(() => {
    if (!quote && !message) return undefined;
    // By then, the new content has been laid out.
    const timer = setTimeout(() => scrollView.current?.scrollToEnd({ animated: true }), 180);
    // If a message follows a quote within the 180 ms, the first timer is dropped and the form
    // scrolls once.
    return () => clearTimeout(timer);
  }, [quote, message]);

  // The price label takes the quantity from the field and not from the quote, so the two agree
  // only as long as a changed quantity discards the quote.
  return (
    <SVKeyboardForm scrollRef={scrollView} contentContainerStyle={styles.content}>
      {(onFieldFocus) => (
        <>
          {product.descriptionAr ? (
            <SVSurface variant="subtle" bordered radius="md" style={styles.block}>
              <SVText type="label" color="textMuted">
                تفاصيل الخدمة
              </SVText>
              <SVText selectable>{product.descriptionAr}</SVText>
            </SVSurface>
          ) : null}
          {product.customFields.map((field) => (
            <CustomField
              key={field.key}
              field={field}
              values={fields}
              onChange={store.changeField}
              onFocus={onFieldFocus}
              editable={isIdle}
            />
          ))}
          <SVTextField
            label="الكمية"
            replaceTextOnEntry
            value={quantity}
            // A phone set to Arabic types Arabic digits.
            onChangeText={(typed) => store.changeQuantity(toLatinDigits(typed))}
            onFocus={onFieldFocus}
            keyboardType="number-pad"
            editable={isIdle}
          />
          {message || uncertain ? <SVNotice tone="warning" text={message || UNCONFIRMED} /> : null}
          {quote ? (
            <SVSurface variant="subtle" bordered radius="md">
              <SVLabelledValue
                label={`السعر النهائي (الكمية: ${quantity.trim()})`}
                value={withUnit(text(quote.finalAmountYER))}
                inRow
                type="title"
                aria-live="polite"
                style={styles.price}
              />
            </SVSurface>
          ) : null}
          {uncertain ? (
            <SVButton
              variant="secondary"
              icon="refresh"
              title="فحص الطلب السابق"
              mustHaveSeen={message || UNCONFIRMED}
              disabled={!isIdle}
              onPress={store.inspectUncertain}
            />
          ) : quote ? (
            <SVButton
              icon="checkmark-circle"
              title="تأكيد الشراء"
              loading={busy === "pay"}
              mustHaveSeen={quote.quoteId}
              disabled={busy === "inspect"}
              onPress={() => void store.execute()}
            />
          ) : (
            <SVButton
              icon="pricetag-outline"
              title="عرض السعر"
              loading={busy === "quote"}
              mustHaveSeen={message}
              disabled={busy === "inspect"}
              onPress={() => void store.prepare()}
            />
          )}
        </>
      )}
    </SVKeyboardForm>
  );
}

/**
 * Wrapping lets a long amount move below its label on a narrow screen.
 */
const styles = StyleSheet.create({
  sheet: { height: "90%" },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
  block: { gap: SV_SPACE[1], padding: SV_SPACE[3] },
  price: {
    flexWrap: "wrap",
    padding: SV_SPACE[4],
  },
});
