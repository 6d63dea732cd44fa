/*
 * Draws the local picture for a code, or a bordered circle with an icon in it, both in the same
 * shape and with the same label.
 */
import { Image, StyleSheet, View } from "react-native";
import { text } from "../../../lib/text";
import { SVIcon } from "../../../ui";
import { getCryptoLocalIconSource, type CoinKind } from "./coinPictures";

interface CryptoBrandIconProps {
  code: string;
  kind?: CoinKind;
  size?: number;
}

/**
 * The border colour below repeats this value with an alpha of 55, so change both together.
 */
const UNKNOWN_COIN = "#94A3B8";

/** The picture of a coin or network, or a diamond icon if it has none. */
export function CryptoBrandIcon({ code, kind = "currency", size = 24 }: CryptoBrandIconProps) {
  const picture = getCryptoLocalIconSource(code, kind);
  const shape = { width: size, height: size, borderRadius: Math.round(size / 2) };
  const label = `${text(code).toUpperCase() || "CRYPTO"} icon`;
  if (picture) return <Image source={picture} resizeMode="contain" style={shape} aria-label={label} />;
  // The icon takes 64% of the circle but at least 13: size 24 gives 15, size 20 gives 13.
  return (
    <View role="img" aria-label={label} style={[shape, styles.unknown]}>
      <SVIcon name="diamond-outline" size={Math.max(13, Math.round(size * 0.64))} color={UNKNOWN_COIN} />
    </View>
  );
}

const styles = StyleSheet.create({
  unknown: {
    alignItems: "center",
    justifyContent: "center",
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: "#94A3B855",
    backgroundColor: "#E2E8F018",
  },
});
