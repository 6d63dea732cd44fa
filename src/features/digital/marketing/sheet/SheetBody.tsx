/*
 * Puts the ordering sheet into a modal and chooses its content from the store: an order first,
 * then a quote, then the form. The modal's label, keyboard handling and height follow the same
 * choice, so a new kind of content must be added in both components.
 */
import { ScrollView, StyleSheet } from "react-native";
import { SV_SPACE, SVSafeModal, SVSheetGrip } from "../../../../ui";
import type { SmmCategory } from "../catalog";
import type { SmmOrdering } from "../ordering/useSmmOrdering";
import { OrderForm } from "./OrderForm";
import { OrderView } from "./OrderView";
import { QuoteView } from "./QuoteView";

interface OrderSheetProps {
  /** The selected platform. */
  category: SmmCategory | null;
  ordering: SmmOrdering;
}

export function OrderSheet(props: OrderSheetProps) {
  const { ordering } = props;
  // A closed sheet is unmounted, so anything its views keep locally is lost, while the text in the
  // store isn't.
  if (!ordering.isOpen) return null;
  const { order, quote, service } = ordering;
  const isForm = !order && !quote;
  // A request to close goes to `back`, not `close`: from a quote it returns to the form, and
  // during a payment it does nothing.
  return (
    <SVSafeModal
      label={order ? "تفاصيل الطلب" : quote ? "تأكيد الطلب" : (service?.name ?? "")}
      visible
      // The form avoids the keyboard itself.
      keyboardAware={!isForm}
      onRequestClose={ordering.back}
      mustHaveSeen={order?.id ?? quote?.quoteId}
      contentStyle={isForm && styles.form}
      testID="smm-sheet"
    >
      <SVSheetGrip style={styles.grip} />
      <SheetBody {...props} />
    </SVSafeModal>
  );
}

export function SheetBody({ category, ordering }: OrderSheetProps) {
  const { order, quote, service } = ordering;
  if (!order && !quote) {
    // Without a service there is nothing to fill in, so the body stays empty.
    return service ? (
      <OrderForm service={service} platform={category?.name ?? ""} ordering={ordering} />
    ) : null;
  }
  // The form is returned above, outside this `ScrollView`, as it brings its own keyboard-aware
  // container.
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
      {order ? (
        <OrderView order={order} ordering={ordering} />
      ) : quote ? (
        <QuoteView quote={quote} ordering={ordering} />
      ) : null}
    </ScrollView>
  );
}

/**
 * `scroll` takes the height of its content, and shrinks and scrolls once that exceeds the space
 * available.
 */
const styles = StyleSheet.create({
  form: { height: "90%" },
  grip: { marginTop: SV_SPACE[3] },
  scroll: { flexShrink: 1, flexGrow: 0 },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[4] },
});
