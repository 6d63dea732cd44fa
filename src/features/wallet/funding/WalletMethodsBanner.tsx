/*
 * Renders one static picture as wide as its parent, with the wallets' names given to screen
 * readers in an Arabic label.
 */
import { Image, StyleSheet } from "react-native";

/** The e-wallets that the checkout takes. */
export function WalletMethodsBanner() {
  return (
    <Image
      aria-label="جوالي، فلوسك، جيب، بنكي، سبأكاش، كاش ONE، كاش"
      resizeMode="contain"
      source={require("../../../../assets/payments/wallet-methods.webp")}
      style={styles.picture}
    />
  );
}

const styles = StyleSheet.create({
  picture: { width: "100%", height: "auto", aspectRatio: 3 },
});
