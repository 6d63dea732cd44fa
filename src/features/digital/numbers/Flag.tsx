/*
 * Draws a flag emoji in the flag font and hides it from screen readers, as CountryGrid and
 * PriceCard print the country's name beside it.
 */
import { StyleSheet } from "react-native";
import { FLAG_FONT } from "../../../platform/flagFont";
import { SVText } from "../../../ui";

/** A country's flag, which is an emoji. */
export function Flag({ flag }: { flag: string }) {
  return (
    <SVText aria-hidden style={styles.flag}>
      {flag}
    </SVText>
  );
}

const styles = StyleSheet.create({ flag: { fontFamily: FLAG_FONT, fontSize: 20, lineHeight: 26 } });
