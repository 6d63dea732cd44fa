/*
 * Draws the balance card of the wallet's home: the available dollars in large type, with the rial
 * balance and the reserved dollars beneath. All three figures come from the balances prop, and
 * without it each shows UNKNOWN_FIGURE, so the card keeps its structure before the data arrives.
 * The coin icons and the rings are decoration and depend on no data.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { makeStyles, row, SVLabelledValue, SVReadTogether, SVSurface, SVText } from "../../../ui";
import { CryptoBrandIcon } from "../currencies/CryptoBrandIcon";
import { UNKNOWN_FIGURE, walletNumber } from "../parts/figures";
import type { CryptoBalances } from "../wallet/records";

/** From the back to the front. */
const COINS = ["ETH", "BTC", "USDT"];

/** In characters. A longer amount is shown in smaller type. */
const LONG_FIGURE = 11;

interface PortfolioProps {
  /** Null until they are loaded. */
  balances: CryptoBalances | null;
}

export function Portfolio({ balances }: PortfolioProps) {
  const styles = useStyles();
  // Formatted ahead of the markup because the type size depends on the length of the text, with
  // separators and the decimal point counted: 11 characters still get the display size, 12 get the
  // title size.
  const dollars = balances ? walletNumber(balances.usdAvailable, 6) : UNKNOWN_FIGURE;
  return (
    <SVSurface bordered radius="xl" style={styles.card}>
      <View style={[styles.ring, styles.largeRing]} />
      <View style={[styles.ring, styles.smallRing]} />
      <View style={styles.heading}>
        <View style={styles.coins}>
          {COINS.map((code) => (
            <View key={code} style={styles.coin}>
              <CryptoBrandIcon code={code} size={25} />
            </View>
          ))}
        </View>
        <SVText color="textSecondary" style={styles.label}>
          الرصيد المتاح بالدولار
        </SVText>
      </View>
      <SVReadTogether style={styles.dollars}>
        <SVText type={dollars.length > LONG_FIGURE ? "title" : "display"} ltr testID="crypto-dollars">
          {dollars}
        </SVText>
        <SVText type="section" color="textMuted" ltr>
          USD
        </SVText>
      </SVReadTogether>
      <View style={styles.metrics}>
        <View style={styles.lines}>
          <Metric
            label="الرصيد بالريال"
            value={balances ? withUnit(walletNumber(balances.yer, 2)) : UNKNOWN_FIGURE}
          />
          <Metric
            label="المحجوز"
            value={balances ? bidiLtr(`${walletNumber(balances.usdReserved, 6)} USD`) : UNKNOWN_FIGURE}
          />
        </View>
      </View>
    </SVSurface>
  );
}

/**
 * Takes the metric style from useStyles by itself; its border and padding work together with the
 * negative margin of lines.
 */
function Metric({ label, value }: { label: string; value: string }) {
  return <SVLabelledValue label={label} value={value} type="section" style={useStyles().metric} />;
}

/**
 * The coins overlap by 12: each is 33 wide but starts 21 after the one before, so three take 75,
 * and the container's padding of 12 makes up for the shift of the first. The negative margin of
 * lines equals a metric's horizontal padding plus its border of 1, so these values must change
 * together. metrics hides its overflow, which is what cuts off the outer dividers.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[5] },
    ring: { position: "absolute", borderWidth: 1, borderColor: colors.line, borderRadius: radius.pill },
    largeRing: { width: 190, height: 190, left: -72, top: -64 },
    smallRing: { width: 112, height: 112, left: -28, top: -30 },
    heading: { ...row, gap: space[3] },
    coins: { flexDirection: "row", paddingLeft: 12 },
    coin: {
      width: 33,
      height: 33,
      alignItems: "center",
      justifyContent: "center",
      marginLeft: -12,
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
      borderWidth: 2,
      borderColor: colors.surface,
    },
    label: { flex: 1 },
    dollars: { ...row, alignItems: "baseline", gap: space[2] },
    metrics: { overflow: "hidden", paddingTop: space[3], borderTopWidth: 1, borderTopColor: colors.line },
    // The first item of each line has its divider outside the right edge, where it is cut off.
    lines: { ...row, flexWrap: "wrap", rowGap: space[3], marginRight: -space[4] - 1 },
    metric: {
      flexGrow: 1,
      gap: space[1],
      paddingHorizontal: space[4],
      borderRightWidth: 1,
      borderRightColor: colors.line,
    },
  }),
);
