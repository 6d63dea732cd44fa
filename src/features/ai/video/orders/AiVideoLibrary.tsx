/*
 * Lists the saved video orders, a part at a time. useFirstRows picks the rows to draw from the
 * items and tells whether more remain, which the footer then offers. The list changes nothing
 * itself: a pressed row hands its whole record to onSelect, and loading and errors come in through
 * status.
 */
import { StyleSheet, View } from "react-native";
import { text } from "../../../../lib/text";
import {
  row,
  SV_SPACE,
  SVIcon,
  SVLoadMoreFooter,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { EmptyLibrary } from "../../shared/library/EmptyLibrary";
import type { libraryStatus } from "../../shared/library/serverLists";
import { useFirstRows } from "../../shared/useFirstRows";
import { wholeMoney } from "../../shared/wholeMoney";
import { isUnpaid, shownVideoState, videoTitle, type AiVideoOrderRecord } from "./videoRecords";

interface AiVideoLibraryProps {
  items: readonly AiVideoOrderRecord[];
  /** The keys of the orders that are being sent. */
  underWay: readonly string[];
  status: ReturnType<typeof libraryStatus>;
  onSelect: (order: AiVideoOrderRecord) => void;
}

/**
 * The empty view is also drawn above existing rows when status has an error, so a failed load is
 * reported without hiding the orders already there.
 */
export function AiVideoLibrary({ items, underWay, status, onSelect }: AiVideoLibraryProps) {
  const { colors } = useSVTheme();
  const { shownRows, hasMore, showMore } = useFirstRows(items);
  // An order counts as being sent while its idempotencyKey is among underWay, which affects the
  // state in the row's second line. Beside it stands the price in whole rials, or for an unpaid
  // order the words that nothing was charged. A paid order without a positive price leaves that
  // place empty.
  return (
    <>
      <SVText type="section" role="heading">
        مكتبة الفيديو
      </SVText>
      {status.error || !shownRows.length ? (
        <EmptyLibrary library={status} icon="film-outline" title="لا توجد نتائج محفوظة بعد." />
      ) : null}
      {shownRows.map((order) => (
        <SVSurface key={order.id} bordered radius="md">
          <SVPressable
            aria-label={`فتح ${videoTitle(order)}`}
            onPress={() => onSelect(order)}
            style={styles.row}
          >
            <SVIcon
              name={order.localUri ? "film-outline" : "videocam-outline"}
              size={22}
              color={colors.primary}
            />
            <View style={styles.texts}>
              <SVText numberOfLines={1} style={styles.title}>
                {videoTitle(order)}
              </SVText>
              <SVText type="label" color="textMuted">
                {`${shownVideoState(order, underWay.includes(text(order.idempotencyKey)))} · ${isUnpaid(order) ? "لم يُخصم شيء" : wholeMoney(order.price, "ريال")}`}
              </SVText>
            </View>
            <SVIcon name="chevron-back" size={18} color={colors.textMuted} />
          </SVPressable>
        </SVSurface>
      ))}
      <SVLoadMoreFooter hasMore={hasMore} label="عرض نتائج أقدم" onPress={showMore} />
    </>
  );
}

const styles = StyleSheet.create({
  row: { ...row, gap: SV_SPACE[3], minHeight: 62, padding: SV_SPACE[3] },
  texts: { flex: 1, minWidth: 0 },
  title: { fontWeight: "800" },
});
