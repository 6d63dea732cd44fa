/*
 * Draws the first step of an order: the service's price and limits, the fields for link and
 * quantity, and the button that asks for a quote. It keeps no state of its own. Typed text goes
 * through `editLink` and `editQuantity` into the ordering store and comes back as `link` and
 * `quantity`. `prepareQuote` works from that store, so the button passes it no values.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../../lib/money";
import { row, SV_SPACE, SVButton, SVKeyboardForm, SVText, SVTextField } from "../../../../ui";
import { Capabilities, Metric } from "../cardParts";
import type { SmmService } from "../catalog";
import { formatSmmNumber, rangeText } from "../formats";
import type { SmmOrdering } from "../ordering/useSmmOrdering";
import { Primary } from "./sheetParts";

interface OrderFormProps {
  service: SmmService;
  /**
   * May be empty, in which case a general Arabic label for social media stands above the service's
   * name.
   */
  platform: string;
  ordering: SmmOrdering;
}

/** The link and the quantity of a new order. */
export function OrderForm({ service, platform, ordering }: OrderFormProps) {
  // Both fields hold text, and `quantity` stays a string here, so an empty field differs from a
  // zero.
  const { link, quantity, busy } = ordering;
  // The link field turns left-to-right only once it has text, so that the Arabic placeholder keeps
  // its own direction while the field is empty. The actions are handed over as bare functions, so
  // they must not rely on `this`. Cancelling calls `close`, which also empties the form, since no
  // order is shown at this step.
  return (
    <SVKeyboardForm contentContainerStyle={styles.content}>
      {(onFieldFocus) => (
        <>
          <View>
            <SVText type="label" color="primary">
              {platform || "السوشيال ميديا"}
            </SVText>
            <SVText type="section" role="heading">
              {service.name}
            </SVText>
          </View>
          <View style={styles.metrics}>
            <Metric label="لكل 1000" value={rialsText(service.pricePer1000YER, 3)} />
            <Metric label="من" value={formatSmmNumber(service.min)} />
            <Metric label="إلى" value={formatSmmNumber(service.max)} />
          </View>
          <Capabilities service={service} stopIcon="stop-circle" />
          <SVTextField
            label="الرابط"
            icon="link-outline"
            value={link}
            onChangeText={ordering.editLink}
            onFocus={onFieldFocus}
            placeholder="رابط الحساب أو المنشور"
            autoCapitalize="none"
            autoCorrect={false}
            ltr={link !== ""}
          />
          <SVTextField
            label="الكمية"
            icon="stats-chart-outline"
            replaceTextOnEntry
            value={quantity}
            onChangeText={ordering.editQuantity}
            onFocus={onFieldFocus}
            placeholder={rangeText(service)}
            keyboardType="numeric"
          />
          <Primary
            title="عرض السعر النهائي"
            icon="calculator-outline"
            loading={busy === "quote"}
            onPress={ordering.prepareQuote}
          />
          <SVButton variant="ghost" title="إلغاء" mustHaveSeen onPress={ordering.close} />
        </>
      )}
    </SVKeyboardForm>
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
  metrics: { ...row, alignItems: "stretch", flexWrap: "wrap", gap: SV_SPACE[2] },
});
