/*
 * Shows one order of the list as two separate press targets: the row itself, which hands the order
 * to the parent, and below it the code, which can be copied. The copy control sits outside the
 * row's pressable, so copying doesn't open the card. Both targets carry `belowOutcomes`, and the
 * row also has `mustHaveSeen` with the id of the order shown above, because the card over the list
 * can change what lies under a finger.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { firstText, text } from "../../../lib/text";
import {
  row,
  SV_RADIUS,
  SV_SPACE,
  SVCopyValue,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { statusMeta, toneColor, type VirtualNumberOrder } from "./order";

interface HistoryRowProps {
  /**
   * Passed back whole by a press, so the parent doesn't have to look it up.
   */
  order: VirtualNumberOrder;
  /** The order in the card above the list, which also shows its code. */
  shownId: string | undefined;
  /** The app no longer checks for the code by itself; a press does. */
  isLeftToAgent: boolean;
  onPress: (order: VirtualNumberOrder) => void;
}

/** A bought number with its code. A press opens its card. */
export function HistoryRow({ order, shownId, isLeftToAgent, onPress }: HistoryRowProps) {
  const meta = statusMeta(order.status);
  // Only the words change for an order that is left to the agent; its icon and colour still follow
  // the status. The text is used twice, next to the price and as the second candidate after the
  // country name.
  const status = isLeftToAgent ? "اضغط لفحص الكود" : meta.label;
  // The tile's background appends two hex digits of opacity to this colour, so it has to be in the
  // form #RRGGBB: #112233 becomes #11223314, which is about 8% opaque.
  const color = toneColor(meta, useSVTheme().colors);
  // The code is withheld when the card above already shows this order. With `shownId` "2", order
  // "1" shows its code and order "2" doesn't, so the same code isn't on the screen twice.
  return (
    <SVSurface bordered radius="md">
      <SVPressable mustHaveSeen={shownId} belowOutcomes onPress={() => onPress(order)} style={styles.row}>
        <View style={[styles.tile, { backgroundColor: `${color}14` }]}>
          <SVIcon name={meta.icon} size={19} color={color} />
        </View>
        <View style={styles.texts}>
          <SVText numberOfLines={1} style={styles.strong}>
            {text(order.serviceTitle) || "رقم افتراضي"}
          </SVText>
          <SVText type="label" color="textMuted" numberOfLines={1}>
            {firstText(order.countryName, status)}
          </SVText>
          {text(order.phoneNumber) ? (
            <SVText type="label" color="textSecondary" ltr>
              {text(order.phoneNumber)}
            </SVText>
          ) : null}
        </View>
        <View>
          <SVText align="left" style={styles.strong}>
            {rialsText(order.salePriceYER, 3)}
          </SVText>
          <SVText type="label" align="left" style={{ color }}>
            {status}
          </SVText>
        </View>
      </SVPressable>
      <SVCopyValue
        compact
        belowOutcomes
        label="الكود"
        value={order.id === shownId ? "" : order.smsCode}
        style={styles.code}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  row: {
    ...row,
    gap: SV_SPACE[3],
    minHeight: 62,
    paddingHorizontal: SV_SPACE[3],
    paddingVertical: SV_SPACE[2],
  },
  tile: {
    width: 38,
    height: 38,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: SV_RADIUS.sm,
  },
  texts: { flex: 1, minWidth: 0 },
  strong: { fontWeight: "800" },
  code: { paddingHorizontal: SV_SPACE[3], paddingBottom: SV_SPACE[2] },
});
