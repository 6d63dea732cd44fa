/*
 * Shows what an order will cost and holds the button that moves it forward. Everything depends on
 * `quote`: without one, the bar shows an idle title and the button calls `requestQuote`; with one,
 * it shows the ordered work and the price, and the button calls `createCover`. Errors, a running
 * upload and the state of a lyrics improvement appear above that.
 */
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVButton, SVNotice, SVSurface, SVText, row } from "../../../ui";
import type { MusicAssistant } from "../../lyrics/assistant";
import { OrderedWork } from "../../ai/shared/controls/OrderedWork";
import { formatMoney } from "../replies/formats";
import { MusicStudioCatalogLoading } from "./MusicStudioCatalogLoading";
import type { MusicStudioOrders } from "./useMusicStudioOrders";

interface MusicPriceBarProps {
  orders: MusicStudioOrders;
  /**
   * If it is empty, no notice is shown. "awaited" also blocks the button, whereas the other states
   * only inform.
   */
  improvement: MusicAssistant["improvement"];
  /** The studio is busy with something else. */
  disabled: boolean;
}

const IMPROVEMENT = {
  awaited: "جارٍ تحسين كلمات هذه الأغنية",
  open: "لم تُعرف بعد نتيجة تحسين كلمات هذه الأغنية.",
  ready: "كلمات هذه الأغنية المحسّنة جاهزة، ولم تُطبَّق بعد.",
  failed: "تعذّر تحسين كلمات هذه الأغنية، ولم يُخصم ثمنه.",
};

/** The first press shows the price of the song in the form, the second one orders it. */
export function MusicPriceBar({ orders, improvement, disabled }: MusicPriceBarProps) {
  const { quote, quoting, creating, formError, isOffered, data, form, source } = orders;
  // A composition needs no recording, so the button then works without `source.audio`. A cover
  // stays blocked until there is one.
  const composes = form.values.studioOperation === "generate";
  const idleTitle = composes ? "تأليف أغنية" : "إنشاء كوفر";
  // The loading hint gives way as soon as a catalog exists, even if it is being loaded again.
  // `mustHaveSeen` gets the quote's id, the notice and the improvement, so its values change with
  // each of them.
  return (
    <SVSurface variant="raised" style={styles.bar}>
      {formError ? (
        <SVText type="body" color="danger" role="alert" aria-live="assertive">
          {formError}
        </SVText>
      ) : null}
      {orders.uploading ? <SVNotice isBusy plain text="جارٍ رفع التسجيل" /> : null}
      {improvement ? (
        <SVNotice isBusy={improvement === "awaited"} plain text={IMPROVEMENT[improvement]} />
      ) : null}
      {data.catalogLoading && !data.catalog ? <MusicStudioCatalogLoading /> : null}
      {quote ? <OrderedWork {...orders.work} /> : null}
      <View style={styles.order}>
        <View style={styles.price}>
          <SVText type={quote ? "title" : "section"} aria-live={quote ? "polite" : "off"}>
            {quote ? formatMoney(quote.price, quote.currency) : idleTitle}
          </SVText>
          <SVText type="body" color="textMuted">
            {quote ? "السعر النهائي قبل الخصم" : "السعر يظهر قبل التأكيد"}
          </SVText>
        </View>
        <SVButton
          title={quote ? "تأكيد الإنشاء" : "عرض السعر"}
          loading={quoting || creating}
          mustHaveSeen={[quote?.quoteId, orders.notice, improvement]}
          disabled={
            disabled ||
            improvement === "awaited" ||
            !isOffered ||
            source.picking ||
            !(composes || source.audio)
          }
          onPress={quote ? orders.createCover : orders.requestQuote}
          style={styles.button}
        />
      </View>
    </SVSurface>
  );
}

/**
 * The price and the button both have `flex: 1`, so they share the row equally.
 */
const styles = StyleSheet.create({
  bar: { gap: SV_SPACE[2], padding: SV_SPACE[3] },
  order: { ...row, alignItems: "center", gap: SV_SPACE[3] },
  price: { flex: 1 },
  button: { flex: 1 },
});
